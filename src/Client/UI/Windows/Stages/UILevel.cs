using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;

namespace Dizi.UI;

/// <summary>
/// The screen of a stage: the player draws, places and merges soldiers, starts the fight and helps in it. It leads from the preparation to
/// the fight and keeps the bag. All else are its parts: each has a file of its own, which also adds to this class what others ask of it.
/// </summary>
public sealed partial class UILevel : BoardScreen, IHasParts
{
    enum Face { Preparation, Bag, Announcement, Fight }

    /// <summary>Listens for the end of a fight, which may go on while the screen is hidden and hears nothing itself.</summary>
    const string EndOfPlay = nameof(UILevel) + nameof(EndOfPlay);

    /// <summary>How long a fight to which the player comes back goes on, before it pauses to let a guide show the way out.</summary>
    const float SecondsToPause = .15f;

    [PopupField("Root/TopResource")] SceneObject topResourceObj;
    [PopupField("Root/power")] SceneObject power;

    LevelPart[] parts = [];
    LevelBag bag = null!;
    bool isActive;

    public override string assetPath => "Level/UILevel";

    /// <summary>The stage is one of a special level's.</summary>
    internal bool IsSpecial { get; private set; }

    /// <summary>The main menu stays over the fight, and the fight goes on behind the other tabs.</summary>
    internal bool KeepsMainMenu { get; private set; }

    protected override bool ShowsFight => Battle.IsBoardTaken;

    static GameLevel Level => GameLevelMgr.I.gameLevel;

    public override bool FoldOpenOne() => IsLoaded && hangUp.FoldTips();

    /// <summary>Presses the start button, for the next fight of a hang-up run.</summary>
    public void StartNextBattle() => StartGameWar();

    /// <summary>Starts the stage's fight at the end of the frame, and leaves the screen's panels as they are.</summary>
    public void StartNextInternal() => Battle.StartRoutine(DoStartNext());

    /// <summary>Goes back to the chapter screen. A fight that is left counts neither as won nor as lost.</summary>
    public void QuitLevel(bool quitFromBattle)
    {
        hangUp.EndRun();
        if (quitFromBattle)
        {
            Battle.GiveUp();
            GameLevelMgr.I.OnGameLevelQuit();
            GameLevelMgr.I.ResetArmy();
        }
        else
        {
            GameLevelMgr.I.HideLevelObj();
        }

        CloseSelf();
        MainTabs.ShowRoad();
        UIOverview.Restore();
        MapManager.I.PlayLevelBgm();
        if (!IsSpecial) return;

        LeaveSpecialLevel();
        WndMgr.Show<UISpecialLevelChapter>();
    }

    /// <summary>A soldier who has just merged is celebrated before the fight. False if there is none.</summary>
    internal bool CelebratesFirst() => bag.CelebrateNow();

    /// <inheritdoc cref="LevelBag.MergeWhoWaits"/>
    internal bool TryMerge() => bag.MergeWhoWaits();

    internal void StartGameWar()
    {
        if (announcement.IsOn || !startButton.IsReady) return;

        if (startButton.IsCastleTooLow)
        {
            startButton.ShowNeededCastle();
            return;
        }

        foreach (var part in parts) part.OnStarting();
        bag.OnLevelUpAnimEnd();

        int heroId = Level.GetLevelHeroCfgId();
        if (heroId > 0)
        {
            ShowFace(Face.Announcement);
            battleBar.CheckUpdateMenuRootSwitch();
            announcement.Announce(heroId, StartAnnounced);
        }
        else
        {
            StartGame();
        }
    }

    /// <summary>Called when the next fight of a run has begun in the background.</summary>
    protected internal override void OnRefill(object? data)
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

        // A way out of a lost first fight leads back to the board past the main screen, where the story has begun.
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
        // A player who gives up needs advice as much as one who has lost.
        LossAdvice.I.NoteEnd(Battle.FightType, isWin: false);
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

    void StartAnnounced()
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
            // The result has settled whether other fights follow, so hang-up stays as it is.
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

    /// <summary>Takes away what belongs to the sight of a fight.</summary>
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

    /// <summary>Lets a fight go on behind the other tabs, where the main menu stays over it.</summary>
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

        // A player who has pressed the start button finds the fight when he comes back, and a run of automatic fights doesn't stop.
        if (KeepsMainMenu && announcement.IsOn && !Battle.IsInBattle) StartAnnounced();

        // The winners may still be cheering, and their result must not open over another tab.
        CheckUpdateBackgroundBattle();
        CloseSelf();

        // A special level that wasn't begun is off, and the tab leads to the stage again.
        if (!ShowsFight) LeaveSpecialLevel();
    }

    [PopupEvent(TEventType.UpdateTech)]
    void OnUpdateTech() => bag.RefreshFormationPower();

    [PopupEvent(TEventType.OnCampGuideTrigger)]
    void OnCampGuideTrigger() => bag.CloseFormation();
}
