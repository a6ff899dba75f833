using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;

namespace Dizi.UI;

/// <summary>
/// Screen of a stage, where the player draws, places and merges soldiers, starts the fight and supports them. This class handles the bag
/// and the switch from preparation to fight. Most of the rest is in its parts; each part's file also extends this class with what others
/// need from it.
/// </summary>
public sealed partial class UILevel : BoardScreen, IHasParts
{
    enum Face { Preparation, Bag, Announcement, Fight }

    /// <summary>
    /// Listener for the end of play. It is separate because a fight may continue while the screen is hidden and gets no events.
    /// </summary>
    const string EndOfPlay = nameof(UILevel) + nameof(EndOfPlay);

    /// <summary>
    /// How long a fight runs before it is paused for a player who has come from the arena, which stays closed until they end the fight.
    /// </summary>
    const float SecondsToPause = .15f;

    [PopupField("Root/TopResource")] SceneObject topResourceObj;
    [PopupField("Root/power")] SceneObject power;

    LevelPart[] parts = [];
    LevelBag bag = null!;
    bool isActive;

    public override string assetPath => "Level/UILevel";

    /// <summary>Whether the stage belongs to a special level.</summary>
    internal bool IsSpecial { get; private set; }

    /// <summary>Whether the main menu stays visible during the fight, which then continues behind other tabs.</summary>
    internal bool KeepsMainMenu { get; private set; }

    protected override bool ShowsFight => Battle.IsBoardInUse;

    static GameLevel Level => GameLevelMgr.I.gameLevel;

    public override bool CloseExpanded() => IsLoaded && hangUp.FoldTips();

    /// <summary>Starts the next fight of an automatic series.</summary>
    public void StartNextBattle() => StartGameWar();

    /// <summary>Starts the stage's fight at the end of the frame, without changing the panels. The game doesn't use this.</summary>
    public void StartNextInternal() => Battle.StartRoutine(DoStartNext());

    /// <summary>Returns to the chapter screen. The server gets no result for a fight that is still in progress.</summary>
    public void QuitLevel(bool quitFromBattle)
    {
        hangUp.EndRun();
        if (quitFromBattle)
        {
            Battle.AbandonFight();
            GameLevelMgr.I.OnGameLevelQuit();
            GameLevelMgr.I.ResetArmy();
        }
        else
        {
            GameLevelMgr.I.HideLevelObj();
        }

        CloseSelf();
        MainTabs.ShowBattleTab();
        UIOverview.Restore();
        MapManager.I.PlayLevelBgm();
        if (!IsSpecial) return;

        LeaveSpecialLevel();
        WndMgr.Show<UISpecialLevelChapter>();
    }

    /// <summary>Shows the celebration for a merged soldier before the fight. Returns false if there is none.</summary>
    internal bool TryCelebrateMerge() => bag.CelebrateNow();

    /// <inheritdoc cref="LevelBag.TryMergeAll"/>
    internal bool TryMerge() => bag.TryMergeAll();

    internal void StartGameWar()
    {
        if (announcement.IsOn || !startButton.IsReady) return;

        if (startButton.IsCastleTooLow)
        {
            startButton.ShowRequiredCastle();
            return;
        }

        foreach (var part in parts) part.OnStarting();
        bag.OnLevelUpAnimEnd();

        int heroId = Level.GetLevelHeroCfgId();
        if (heroId > 0)
        {
            ShowFace(Face.Announcement);
            battleBar.CheckUpdateMenuRootSwitch();
            announcement.Announce(heroId, StartAfterAnnouncement);
        }
        else
        {
            StartGame();
        }
    }

    /// <summary>Called when the next fight of an automatic series has started in the background.</summary>
    protected internal override void OnDataUpdated(object? data)
    {
        Reinforcements.StartSpawnCoolDown();
        if (isActive) ShowBattleBar();
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        bag = new LevelBag(sceneObject);
        bag.Toggled += OnBagToggled;
        parts = FindParts<LevelPart>();
        foreach (var part in parts) part.Load(this);
        EventMgr.RegisterEvent(TEventType.PlayEnding, OnPlayEnding, EndOfPlay);
    }

    protected override void OnDestroyed()
    {
        EventMgr.UnregisterEvent(EndOfPlay);
        base.OnDestroyed();
    }

    protected override void OnShown()
    {
        if (isActive) return;

        isActive = true;

        // After losing the first fight, the player may get here by way of the main screen, where the story has already started.
        WndMgr.Hide<UIGuideBeginStory>();
        IsSpecial = Battle.FightType == BattleType.SPECIAL_LEVEL || Level.IsLevelSpecialReady;
        KeepsMainMenu = MenuOepnUtils.CheckFuncOpenState("Unlock_Bookmark");
        bag.Attach();
        foreach (var part in parts) part.Show();
        GameLevelMgr.I.ActiveLevelObj();
        InputHandleDataLocator.I.Provide(new LevelInputHandleData());
        FrameUpdateMgr.RegisterLateUpdate(this, LateUpdate);

        if (ShowsFight)
            ReturnToBattle();
        else
            Prepare();
    }

    protected override void OnHidden(bool isClearAll)
    {
        isActive = false;
        bag.Detach();
        foreach (var part in parts) part.Hide();

        bool isInFight = Battle.IsInBattle;
        bool isBehindResult = isInFight && Battle.SettlementData != null;
        if (isInFight) LeaveFight(goesOn: !isBehindResult);
        if (!isInFight || KeepsMainMenu) UIMainPopup.I?.SetMenuRootState(true);

        GameInstance.MainCamera.Alive?.Enabled = isBehindResult;
        bag.ShowFormationBag();
        SpriteManager.I.ReleaseImageSprite();
        base.OnHidden(isClearAll);
    }

    protected override void OnFormationDragRotation(Vector3 angles)
    {
        base.OnFormationDragRotation(angles);
        Level.SetArmyActorRotation(angles);
    }

    protected override void ReturnBtnClick()
    {
        if (bag.IsOpen)
            bag.CloseFormation();
        else
            QuitLevel(quitFromBattle: false);
    }

    protected override void OnPausing()
    {
        foreach (var part in parts) part.OnPause();
    }

    protected override void QuitGameWar()
    {
        // Players who give up need advice as much as those who have lost.
        LossAdvice.I.RecordResult(Battle.FightType, isWin: false);
        QuitLevel(quitFromBattle: true);
    }

    void Prepare()
    {
        MapManager.I.PlayLevelBgm();
        bag.ShowFormationBag();
        SetData();
        FightingCamController.I.Init();
        FightingCamController.I.StartDrag();
        GameLevelMgr.I.ResetArmy();
        FormationViews.InitCameraPosSetting();
        OpenBoard();
    }

    void SetData()
    {
        ShowPreparation();
        _stopBtn.Active = MenuOepnUtils.IsPassFirstGameLevel;
        foreach (var part in parts) part.OnPreparing();
    }

    void ShowPreparation()
    {
        ShowFace(Face.Preparation);
        UIMainPopup.I?.SetMenuRootState(false);
    }

    void ShowFace(Face face)
    {
        topResourceObj.Active = face is Face.Preparation or Face.Announcement;
        _returnBtn.Active = face is Face.Preparation or Face.Bag;
        _battleObj.Active = face == Face.Preparation;
        power.Active = face == Face.Bag;
        _battleInObj.Active = face == Face.Fight;
    }

    void OnBagToggled(bool isOpen)
    {
        ShowFace(isOpen ? Face.Bag : Face.Preparation);
        MergeGuide.HideGuideLineSoliderSynthesis();
        if (!isOpen) ties.SetCampTieBtn();
    }

    void StartAfterAnnouncement()
    {
        if (startButton.IsReady && !startButton.IsCastleTooLow)
            StartGame();
        else
            ShowPreparation();
    }

    void StartGame()
    {
        hangUp.Announce();
        music.PlayBattleBgm();
        BattleGuides.TryTriggerGuideFirstLevelBattleSpawnArmy();
        FormationViews.SwitchToBattlePerspective(BattleGuides.ReportSpawnGuide);
        Battle.IsBackgroundBattle = false;
        BeginFight(IsSpecial ? BattleType.SPECIAL_LEVEL : BattleType.LEVEL);
        ShowBattleBar();
    }

    IEnumerator DoStartNext()
    {
        yield return Wait.EndOfFrame;
        BeginFight(BattleType.LEVEL);
        WndMgr.Get<UILevelBlood>()?.Show();
    }

    void BeginFight(BattleType type)
    {
        Battle.BeginFight(type, autoFight.IsOn);
        Reinforcements.StartSpawnCoolDown();
    }

    void ShowBattleBar()
    {
        ShowFace(Face.Fight);
        heroBar.Fill();
        foreach (var part in parts) part.OnFight();
        WndMgr.Get<UILevelBlood>()?.Show();
    }

    void ReturnToBattle()
    {
        Battle.IsBackgroundBattle = false;
        if (Battle.SettlementData != null)
        {
            // The result has already determined whether more fights follow, so don't change the automatic series.
            ShowBattleBar();
            Battle.ShowResult();
            return;
        }

        hangUp.InitHangUp();
        ShowBattleBar();
        music.PlayBattleBgm();
        if (!Battle.IsFighting) return;

        FightingCamController.I.StartDrag();
        if (Battle.IsNeedGuideExit) Battle.TimeCountdown(SecondsToPause, PauseGameWar);
        Battle.IsNeedGuideExit = false;
    }

    void LeaveFight(bool goesOn)
    {
        if (goesOn) CheckUpdateBackgroundBattle();
        WndMgr.Get<UILevelBlood>()?.Hide();
        WndMgr.Hide<GetResources>();
        AudioMgr.Instance.Alive?.Stop(GameAudioID.music_bg_stage);
    }

    void LeaveSpecialLevel()
    {
        Level.IsLevelSpecialReady = false;
        IsSpecial = false;
    }

    /// <summary>Lets the fight continue behind other tabs if the main menu stays visible.</summary>
    void CheckUpdateBackgroundBattle()
    {
        if (KeepsMainMenu && ShowsFight) Battle.IsBackgroundBattle = true;
    }

    void LateUpdate(float deltaTime)
    {
        if (!isActive) return;

        bag.OnUpdate();
        foreach (var part in parts) part.OnUpdate(deltaTime);
        if (!Battle.IsFighting || _pause.Active) return;

        heroBar.OnUpdate(deltaTime);
        foreach (var part in parts) part.OnFightUpdate(deltaTime);
    }

    void OnPlayEnding()
    {
        if (Battle.IsInBattle) QuitLevel(quitFromBattle: true);
    }

    [PopupEvent(TEventType.LevelBattleRefused)]
    void OnBattleRefused() => QuitLevel(quitFromBattle: true);

    [PopupEvent(TEventType.OnSwitchMainMenuBegin)]
    void OnSwitchMainMenuBegin(string tab)
    {
        if (tab != TRAIN) return;

        // If the player has already clicked the start button, start the fight now, so that it runs while they are away.
        if (KeepsMainMenu && announcement.IsOn && !Battle.IsInBattle) StartAfterAnnouncement();

        // The winners may still be celebrating, and the result must not open above another tab.
        CheckUpdateBackgroundBattle();
        CloseSelf();

        // If a special level hasn't been started, cancel it, so that the tab leads to the normal stage again.
        if (!ShowsFight) LeaveSpecialLevel();
    }

    [PopupEvent(TEventType.UpdateTech)]
    void OnUpdateTech() => bag.RefreshFormationPower();

    [PopupEvent(TEventType.OnCampGuideTrigger)]
    void OnCampGuideTrigger() => bag.CloseFormation();
}
