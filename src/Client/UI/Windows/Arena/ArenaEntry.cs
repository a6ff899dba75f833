using Dizi;
using Dizi.Game.Sprite.Fight;
using Dizi.UI;

namespace UI;

/// <summary>Ways into the arena's field, and the checks before entering it. Shared by the arena's windows.</summary>
static class ArenaEntry
{
    /// <summary>
    /// Whether the board is free for the arena. If another fight is still running there, asks the player whether to go to it.
    /// </summary>
    public static bool EnsureBoardFree()
    {
        if (!SceneBattleManager.I.IsBoardInUse) return true;

        UIHelper.ShowMsgBox(
            EMsgBoxType.two_nc, LocalizationMgr.Get("PLAYER_settings_tips"), LocalizationMgr.Get("Level__Arena_Tips"),
            new(LocalizationMgr.Get("LC_MENU_cancel_cap")), new(LocalizationMgr.Get("Quest_Go_Btn"), GoToBoard), ButtonColorGroup.BlueGlod);
        return false;
    }

    public static void ExplainRules() => UIMsgBox.Push(
        EMsgBoxType.one_nc, LocalizationMgr.Get("LevelRank_Text02"), LocalizationMgr.Get("Arena_Rule"),
        new(LocalizationMgr.Get("LC_MENU_confirm_cap")));

    /// <summary>Hides everything else and shows the field. The code that closes the field must show the city again.</summary>
    public static void EnterField(UIArenaBattleDataType task)
    {
        if (UIMainPopup.I is { } screen)
        {
            screen.Hide();
            screen.SetChatMsgVisible(false);
        }

        UIOverview.I?.SetVisible(false);
        WndMgr.Hide<UIChat>();
        WndMgr.Hide<UIMainCity>();
        PopupManager.I.ClearAllLayer();
        TerrainMgr.I.EnableIdleFocus(false);
        WndMgr.Show<UIArenaBattle>(new ArenaBattleData { dataType = task });
        ArenaGameData.I.ActiveArenaActor();
    }

    /// <summary>Shows the field for a fight, with a transition of clouds.</summary>
    public static void EnterFight() => CloudEffectManager.I.PlayerCloudEffect(
        PlayCloudEffectType.HideOpen, openShop: false, actionInternal: () => EnterField(UIArenaBattleDataType.Challenge));

    static void GoToBoard()
    {
        PopupManager.I.ClosePopup<UIArenaMain>();
        SceneBattleManager.I.IsNeedGuideExit = true;
        MainTabs.Switch(TRAIN);
    }
}
