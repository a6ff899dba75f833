using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;

namespace Dizi.UI;

public sealed partial class UIArenaBattle
{
    /// <summary>In seconds. A fight that is still open then is lost.</summary>
    public const int MaxBattleOverTime = 120;

    [PopupField("Root/BattleIn")] SceneObject _battleInObj;
    [PopupField("Root/BattleIn/Layout/HeroGroup")] SceneObject _heroGroupNode;
    [PopupField("Root/Time")] SceneObject _timeRoot;
    [PopupField("Root/Time/Time")] Text _timeBattleText;

    readonly BattleMusic music = new();
    UILevelBattleHero[] _uiHeroList = [];
    float _battleTime;

    void BindBattle()
    {
        _uiHeroList = [.. Enumerable.Range(1, 4).Select(number => new UILevelBattleHero(_heroGroupNode.Child($"Hero{number}")))];
        _battleInObj.Child("Pause").OnClick(PauseGameWar);
        _pause.Child("Continue").OnClick(GoOnGameWar);
        _pause.Child("Quit").OnClick(QuitGameWar);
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

        (_battleObj.Active, _battleInObj.Active, _timeRoot.Active) = (false, true, true);
        _heroGroupNode.Active = UILevelBattleHero.BindAll(_uiHeroList);
        _battleTime = 0;
        UpdateBattleTime();
    }

    void LateUpdate(float deltaTime)
    {
        if (!Battle.IsFighting || !_timeRoot.Active) return;

        foreach (var hero in _uiHeroList) hero.Update();
        int shown = (int)_battleTime;
        _battleTime += deltaTime;
        if ((int)_battleTime > shown) UpdateBattleTime();
        if (_battleTime > MaxBattleOverTime) Battle.FightEnd(SpriteCampEnum.CAMP_ENEMY);
    }

    void UpdateBattleTime() =>
        _timeBattleText.Value = global::UI.UIStringUtils.SecondsToFormatTime(Math.Max(0, MaxBattleOverTime - (int)_battleTime), isHideHour: true);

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

    void ShowPause(bool isPaused) => (_pause.Active, Clock.Scale) = (isPaused, isPaused ? 0 : 1);
}
