using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;

namespace Dizi.UI;

public sealed partial class UIArenaBattle
{
    /// <summary>In seconds. A fight that is still open then is lost.</summary>
    public const int MaxBattleOverTime = 120;

    [PopupField("Root/BattleIn")] SceneObject battleBar;
    [PopupField("Root/BattleIn/Layout/HeroGroup")] SceneObject heroGroup;
    [PopupField("Root/Time")] SceneObject clock;
    [PopupField("Root/Time/Time")] Text clockText;

    readonly BattleMusic music = new();
    UILevelBattleHero[] heroButtons = [];
    float battleTime;

    void BindBattle()
    {
        heroButtons = [.. Enumerable.Range(1, 4).Select(number => new UILevelBattleHero(heroGroup.Child($"Hero{number}")))];
        battleBar.Child("Pause").OnClick(PauseGameWar);
        pausePanel.Child("Continue").OnClick(GoOnGameWar);
        pausePanel.Child("Quit").OnClick(QuitGameWar);
    }

    void StartArenaBattle()
    {
        if (Arena.imageArmy is not { } rival || Battle.IsFighting) return;

        music.Start();
        foreach (var cell in Formation.GetFormation()) cell.UpdateFormationSoliderListData(LPlayer.I.GetMainCityLevel());
        FormationViews.SwitchToBattlePerspective();
        (Battle.IsFighting, Battle.IsInBattle, Battle.FightType) = (true, true, BattleType.ARENA);
        Battle.ImageArmyFindTarget(rival, autoFight: true);
        Battle.PlayerArmyFindTarget(autoFight: true);
        BuffManager.I.Reset();
        WndMgr.Get<UILevelBlood>()?.Show();

        (preparation.Active, battleBar.Active, clock.Active) = (false, true, true);
        heroGroup.Active = UILevelBattleHero.BindAll(heroButtons);
        battleTime = 0;
        UpdateBattleTime();
    }

    void LateUpdate(float deltaTime)
    {
        if (!Battle.IsFighting || !clock.Active) return;

        foreach (var hero in heroButtons) hero.Update();
        int shown = (int)battleTime;
        battleTime += deltaTime;
        if ((int)battleTime > shown) UpdateBattleTime();
        if (battleTime > MaxBattleOverTime) Battle.FightEnd(SpriteCampEnum.CAMP_ENEMY);
    }

    void UpdateBattleTime() =>
        clockText.Value = global::UI.UIStringUtils.SecondsToFormatTime(Math.Max(0, MaxBattleOverTime - (int)battleTime), isHideHour: true);

    protected override void PauseGameWar()
    {
        // Once a side has won, the result is on its way.
        if (!Battle.IsFighting) return;

        music.Pause();
        ShowPause(true);
    }

    protected override void GoOnGameWar()
    {
        music.Resume();
        ShowPause(false);
    }

    void QuitGameWar() => UIMsgBox.Push(
        EMsgBoxType.two_nc, LocalizationMgr.Get("PLAYER_settings_tips"), LocalizationMgr.Get("Arena_Exit_Challenge_Tips"),
        new(LocalizationMgr.Get("LC_MENU_confirm_cap"), Surrender), new(LocalizationMgr.Get("LC_MENU_cancel_cap"), GoOnGameWar), ButtonColorGroup.RedBlue);

    void Surrender()
    {
        ShowPause(false);
        Battle.FightEnd(SpriteCampEnum.CAMP_ENEMY);
    }

    void ShowPause(bool isPaused) => (pausePanel.Active, Clock.Scale) = (isPaused, isPaused ? 0 : 1);
}
