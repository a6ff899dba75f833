/*
 * Holds the life of the stage screen and joins its parts. OnLoad builds the bag and the draw card
 * and wires the buttons; OnShown then either returns to a running fight or calls Prepare, which
 * sets up the board, the army and the panels. While isActive is set, LateUpdate drives the guides,
 * timers and taps, and OnHidden stops this and decides whether the fight goes on in the
 * background. isSpecial is settled in OnShown before the parts that read it.
 */
using Dizi.Game.Data;
using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;
using UI.Utils;

namespace Dizi.UI;

/// <summary>The screen of a stage: the player draws, places and merges soldiers, starts the fight and helps in it.</summary>
public sealed partial class UILevel : BoardScreen
{
    /// <summary>A listener of its own: the fight may go on while the screen is hidden and hears nothing.</summary>
    const string EndOfPlay = nameof(UILevel) + nameof(EndOfPlay);

    [PopupField("Root/TopResource")] SceneObject topResourceObj;
    [PopupField("Root/power")] SceneObject power;

    /// <summary>
    /// Created in OnLoad, like the draw card; nothing may use them earlier.
    /// </summary>
    LevelBag bag = null!;
    UIFormationDrawCard uiFormationDrawCard = null!;
    bool isActive, isSpecial;

    /// <summary>The main menu stays over the fight, and the fight goes on behind the other tabs.</summary>
    bool showMainMenuSwitch;

    public override string assetPath => "Level/UILevel";

    protected override bool ShowsFight => Battle.IsInBattle || Battle.IsReadyAutoBattle;

    static GameLevel Level => GameLevelMgr.I.gameLevel;

    /// <summary>Who has won the last stage plays it again.</summary>
    static int Stage => LevelGameData.I.GameLevel;

    protected override void OnLoad()
    {
        base.OnLoad();
        bag = new LevelBag(sceneObject);
        bag.Toggled += OnBagToggled;
        uiFormationDrawCard = new UIFormationDrawCard(
            _battleObj.Child("DrawCard"), sceneObject.Child("Root/DrawCardEff"), _battleObj.Child("Barracks").Transform);
        BindBattle();
        BindReinforcements();
        BindHangUp();
        BindPanels();
        // Registered under its own key instead of this screen, so UnregisterEvent doesn't name it
        // and OnDestroyed has to.
        EventMgr.RegisterEvent(TEventType.PlayEnding, OnPlayEnding, EndOfPlay);
    }

    protected override void OnDestroyed()
    {
        EventMgr.UnregisterEvent(EndOfPlay);
        base.OnDestroyed();
    }

    protected override void RegisterEvent()
    {
        // OnShown sets isActive, so a repeated call on a shown screen doesn't attach the bag and
        // the listeners twice.
        if (isActive) return;

        bag.Attach();
        Hear(TEventType.UpdateSelfSpriteCount, UpdateSelfSpriteCount);
        Hear(TEventType.UpdateEnemySpriteCount, () => UpdateEnemySpriteCount(countUp: true));
        Hear(TEventType.RefreshVMAck, RefreshRssInfo);
        Hear(TEventType.RefreshAssetAck, RefreshRssInfo);
        Hear(TEventType.BoardTouched, HideGuideLineSoliderSynthesis);
        Hear(TEventType.UpdateTech, OnUpdateTech);
        Hear(TEventType.LevelBattleOver, OnLevelBattleOver);
        Hear(TEventType.OnHeroLotteryAck, UpdateTavernBtnTips);
        Hear(TEventType.LevelHangUpNtf, OnLevelHangUpNtf);
        Hear(TEventType.OnCampGuideTrigger, bag.CloseFormation);
        Hear(TEventType.OnCampTieChange, SetCampTieRed);
        Hear(TEventType.OnCampTieRewardChange, SetCampTieBtn);
        Hear(TEventType.OnCampTieRewardClaim, SetCampTieBtn);
        Hear(TEventType.GuideStepBeforeEnd, OnGuideStepBeforeEnd);
        RegisterEvent(TEventType.OnSwitchMainMenuBegin, OnSwitchMainMenuBegin);
        EventMgr.RegisterEvent(TEventType.RandomSoliderAck, uiFormationDrawCard.OnRandomSoliderAck, this);
        EventMgr.RegisterEvent(TEventType.RandomSoliderGetLuckAck, uiFormationDrawCard.OnRandomSoliderGetLuckAck, this);

        void Hear(TEventType type, Action handler) => EventMgr.RegisterEvent(type, handler, this);
    }

    protected override void UnregisterEvent()
    {
        base.UnregisterEvent();
        bag.Detach();
    }

    protected override void OnShown()
    {
        // Showing an open screen again must not restart the preparation or take the advice flags a
        // second time.
        if (isActive) return;

        isActive = true;
        isSpecial = Battle.FightType == BattleType.SPECIAL_LEVEL || Level.IsLevelSpecialReady;
        showMainMenuSwitch = MenuOepnUtils.CheckFuncOpenState("Unlock_Bookmark");
        GameLevelMgr.I.ActiveLevelObj();
        InputHandleDataLocator.I.Provide(new LevelInputHandleData());
        FrameUpdateMgr.RegisterLateUpdate(this, LateUpdate);
        // The two tips are taken over and cleared in the manager, so that they are given for this
        // showing and not for the next.
        advisesDraw = GameLevelMgr.I.showCardTip;
        advisesCamp = GameLevelMgr.I.showCampTip;
        GameLevelMgr.I.showCardTip = GameLevelMgr.I.showCampTip = false;

        if (ShowsFight)
            ReturnToBattle();
        else
            Prepare();
    }

    protected override void OnHidden(bool isClearAll)
    {
        // Cleared first, so that LateUpdate returns at once from here on.
        isActive = false;
        EndAnnouncement();
        EndGuides();
        if (Battle.IsInBattle)
        {
            // A fight that already has its result is not sent to the background from here.
            if (Battle.SettlementData == null) CheckUpdateBackgroundBattle();
            WndMgr.Get<UILevelBlood>()?.Hide();
            AudioMgr.Instance.Alive?.Stop(GameAudioID.music_bg_stage);
        }

        // The menu stays hidden in one case: a fight is on and the bookmark isn't unlocked.
        if (!Battle.IsInBattle || showMainMenuSwitch) UIMainPopup.I?.SetMenuRootState(true);

        // The field stays behind the result.
        GameInstance.MainCamera.Alive?.Enabled = Battle.SettlementData != null && Battle.IsInBattle;
        bag.ShowFormationBag();
        uiFormationDrawCard.EndFlights();
        SpriteManager.I.ReleaseImageSprite();
        base.OnHidden(isClearAll);
    }

    protected override void OnFormationDragRotation(Vector3 angles)
    {
        base.OnFormationDragRotation(angles);
        Level.SetArmyActorRotation(angles);
    }

    void Prepare()
    {
        MapManager.I.PlayLevelBgm();
        bag.ShowFormationBag();
        SetData();
        GameLevelMgr.I.ResetArmy();
        FormationViews.InitCameraPosSetting();
        OpenBoard();
        // Only marks the guides as due; LateUpdate calls StartPreparationGuides in each frame.
        guidesAreDue = true;
    }

    void SetData()
    {
        bool isPastFirst = MenuOepnUtils.IsPassFirstGameLevel;
        ShowPreparation();
        // Until the first stage is passed, the player has no stop button, no spawn card and no
        // draw card.
        _stopBtn.Active = spawnCardNode.Active = isPastFirst;
        uiFormationDrawCard.SetActive(isPastFirst);
        InitSpawnLogic();
        InitAuto();
        // A run with fights behind it must survive the preparation between them. The reset has to
        // come before InitHangUp, which may begin a new run when no start stage is recorded.
        if (Level.ContinuousCountHangUpBattle == 0) Level.ResetHangUpRun();
        InitHangUp();
        FightingCamController.I.Init(false, true);
        FightingCamController.I.StartDrag();
        uiFormationDrawCard.UpdateDrawSlider();
        RefreshPanels();
    }

    void ShowPreparation()
    {
        _battleObj.Active = _returnBtn.Active = topResourceObj.Active = true;
        _battleInObj.Active = power.Active = false;
        UIMainPopup.I?.SetMenuRootState(false);
    }

    void OnBagToggled(bool isOpen)
    {
        // The bag takes the place of the preparation view, and the power display shows with it.
        _battleObj.Active = topResourceObj.Active = !isOpen;
        power.Active = isOpen;
        HideGuideLineSoliderSynthesis();
    }

    protected override void ReturnBtnClick()
    {
        // The first press closes an open bag, and the next one leaves the stage.
        if (bag.IsOpen)
            bag.CloseFormation();
        else
            QuitLevel(false);
    }

    /// <summary>Research may end at any time; it must not take the player out of the bag or a fight.</summary>
    void OnUpdateTech()
    {
        UpdateLevelInfo();
        bag.RefreshFormationPower();
        // InitSpawnLogic clears the called soldiers and resets the charges, so it must not run in
        // a fight. _battleObj is inactive then, and also while the bag is open; the soldier's star
        // is read again at the next SetData.
        if (_battleObj.Active) InitSpawnLogic();
    }

    void OnSwitchMainMenuBegin(string tab)
    {
        // Other tabs leave the screen as it is.
        if (tab != "Train") return;

        // Also while the winners cheer: the result must not open over another tab.
        CheckUpdateBackgroundBattle();
        CloseSelf();
    }

    /// <summary>
    /// Adds the mark but doesn't remove it. It takes both the unlocked bookmark and a fight that is
    /// running or about to start by itself.
    /// </summary>
    void CheckUpdateBackgroundBattle() => Battle.IsBackgroundBattle |= showMainMenuSwitch && ShowsFight;

    void LateUpdate(float deltaTime)
    {
        if (!isActive) return;

        UpdateStartLock();
        StartPreparationGuides();
        if (startGuideSoliderSynthesis) PlaceMergeGuide();
        UpdateTavernRedIcon(deltaTime);
        // What follows stands still outside a fight and during a pause, so recharging and the
        // visible countdown wait too. The steps above also serve the preparation.
        if (!Battle.IsFighting || _pause.Active) return;

        UpdateHeroButtons();
        UpdateHangUpExpireTimeCD();
        UpdateSpawnCoolDown(deltaTime);
        WatchFieldTaps();
    }
}
