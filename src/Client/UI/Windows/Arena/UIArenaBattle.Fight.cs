using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;

namespace Dizi.UI;

// The fight itself: its start, its timer, and its end.
public sealed partial class UIArenaBattle
{
    /// <summary>Time limit in seconds. A fight that is undecided by then is lost.</summary>
    public const int MaxBattleOverTime = 120;

    [PopupField("Root/Time")] SceneObject timeRoot;
    [PopupField("Root/Time/Time")] Text timeBattleText;

    float battleTime;

    public bool IsTimeUp => battleTime > MaxBattleOverTime;

    void StartArenaBattle()
    {
        if (Arena.imageArmy is not { } rival || Battle.IsFighting) return;

        music.PlayBattleBgm();
        foreach (var cell in Formation.GetFormation())
            cell.UpdateFormationSoliderListData(LPlayer.I.GetMainCityLevel());
        FormationViews.SwitchToBattlePerspective();

        Arena.SendFightStart();
        Battle.Begin(BattleType.ARENA);
        Battle.ImageArmyFindTarget(rival, autoFight: true);
        Battle.PlayerArmyFindTarget(autoFight: true);
        BuffManager.I.Reset();
        WndMgr.Get<UILevelBlood>()?.Show();

        _battleObj.Active = false;
        _battleInObj.Active = true;
        heroBar.Fill();
        StartBattleTimer();
    }

    void StartBattleTimer()
    {
        timeRoot.Active = true;
        battleTime = 0;
        UpdateBattleTime();
    }

    void LateUpdate(float deltaTime)
    {
        if (!Battle.IsFighting || !timeRoot.Active) return;

        heroBar.OnUpdate(deltaTime);
        int shown = (int)battleTime;
        battleTime += deltaTime;
        if ((int)battleTime > shown) UpdateBattleTime();
        if (IsTimeUp) Battle.FightEnd(SpriteCampEnum.CAMP_ENEMY);
    }

    void UpdateBattleTime()
    {
        int left = Math.Max(0, MaxBattleOverTime - (int)battleTime);
        timeBattleText.Value = global::UI.UIStringUtils.SecondsToFormatTime(left, isHideHour: true);
    }

    protected override void QuitGameWar() => UIMsgBox.Push(
        EMsgBoxType.two_nc, LocalizationMgr.Get("PLAYER_settings_tips"), LocalizationMgr.Get("Arena_Exit_Challenge_Tips"),
        new(LocalizationMgr.Get("LC_MENU_confirm_cap"), Surrender), new(LocalizationMgr.Get("LC_MENU_cancel_cap"), GoOnGameWar),
        ButtonColorGroup.RedBlue);

    void Surrender()
    {
        ShowPause(false);
        Battle.FightEnd(SpriteCampEnum.CAMP_ENEMY);
    }
}
