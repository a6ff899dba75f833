using Dizi;
using Dizi.Game.Sprite.Fight;
using Dizi.UI;

namespace UI;

/// <summary>The ways into the arena's field, and what may keep the player from it. Its windows share them.</summary>
static class ArenaDoors
{
    /// <summary>
    /// Whether the board is free, which the arena needs. If another fight still runs there, the player is asked to go to it.
    /// </summary>
    public static bool IsBoardFreeOrAsk()
    {
        if (!SceneBattleManager.I.IsBoardTaken) return true;

        UIHelper.ShowMsgBox(
            EMsgBoxType.two_nc, LocalizationMgr.Get("PLAYER_settings_tips"), LocalizationMgr.Get("Level__Arena_Tips"),
            new(LocalizationMgr.Get("LC_MENU_cancel_cap")), new(LocalizationMgr.Get("Quest_Go_Btn"), GoToBoard), ButtonColorGroup.BlueGlod);
        return false;
    }

    public static void ExplainRules() => UIMsgBox.Push(
        EMsgBoxType.one_nc, LocalizationMgr.Get("LevelRank_Text02"), LocalizationMgr.Get("Arena_Rule"),
        new(LocalizationMgr.Get("LC_MENU_confirm_cap")));

    /// <summary>Clears the screen and shows the field. Whoever closes that brings the city back.</summary>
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

        // Until the server answered, the player may have opened the ranking, the records or the shop.
        PopupManager.I.ClearAllLayer();
        TerrainMgr.I.EnableIdleFocus(false);
        WndMgr.Show<UIArenaBattle>(new ArenaBattleData { dataType = task });
        ArenaGameData.I.ActiveArenaActor();
    }

    /// <summary>Shows the field for a fight, from behind clouds.</summary>
    public static void EnterFight() => CloudEffectManager.I.PlayerCloudEffect(
        PlayCloudEffectType.HideOpen, openShop: false, actionInternal: () => EnterField(UIArenaBattleDataType.Challenge));

    static void GoToBoard()
    {
        PopupManager.I.ClosePopup<UIArenaMain>();
        SceneBattleManager.I.IsNeedGuideExit = true;
        MainTabs.Switch(TRAIN);
    }
}
