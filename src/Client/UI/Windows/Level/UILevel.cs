using Dizi.Game.Data;
using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;
using Game.Map;
using UI.Utils;

namespace Dizi.UI;

/// <summary>The screen of a stage: the player draws, places and merges soldiers, starts the fight and helps in it.</summary>
public sealed partial class UILevel : BoardScreen
{
    [PopupField("Root/Battle")] SceneObject _battleObj;
    [PopupField("Root/BattleIn")] SceneObject _battleInObj;
    [PopupField("Root/ReturnButton")] SceneObject _returnBtn;
    [PopupField("Root/TopResource")] SceneObject _TopResourceObj;
    [PopupField("Root/power")] SceneObject _power;

    LevelBag bag = null!;
    UIFormationDrawCard _uiFormationDrawCard = null!;
    bool _isActive, _isSpecial;

    /// <summary>The main menu stays over the fight, and the fight goes on behind the other tabs.</summary>
    bool _showMainMenuSwitch;

    public override string assetPath => "Level/UILevel";

    protected override bool ShowsFight => Battle.IsInBattle;

    static GameLevel Level => GameLevelMgr.I.gameLevel;

    /// <summary>Who has won the last stage plays it again.</summary>
    static int Stage => GameData.LevelData.GameLevel;

    protected override void OnLoad()
    {
        bag = new LevelBag(sceneObject);
        bag.Toggled += OnBagToggled;
        _uiFormationDrawCard = new UIFormationDrawCard(_battleObj.Child("DrawCard"), sceneObject.Child("Root/DrawCardEff"), _battleObj.Child("Barracks").Transform);
        _returnBtn.OnClick(ReturnBtnClick);
        BindBattle();
        BindReinforcements();
        BindHangUp();
        BindPanels();
    }

    protected override void RegisterEvent()
    {
        if (_isActive) return;

        bag.Attach();
        Hear(TEventType.UpdateSelfSpriteCount, UpdateSelfSpriteCount);
        Hear(TEventType.UpdateEnemySpriteCount, () => UpdateEnemySpriteCount(countUp: true));
        Hear(TEventType.RefreshVMAck, RefreshRssInfo);
        Hear(TEventType.RefreshAssetAck, RefreshRssInfo);
        Hear(TEventType.UpdateTech, OnUpdateTech);
        Hear(TEventType.LevelBattleOver, OnLevelBattleOver);
        Hear(TEventType.OnHeroLotteryAck, UpdateTavernBtnTips);
        Hear(TEventType.LevelHangUpNtf, OnLevelHangUpNtf);
        Hear(TEventType.OnCampGuideTrigger, OnCampGuideTrigger);
        Hear(TEventType.OnCampTieChange, SetCampTieRed);
        Hear(TEventType.OnCampTieRewardChange, SetCampTieBtn);
        Hear(TEventType.OnCampTieRewardClaim, SetCampTieBtn);
        Hear(TEventType.GuideStepBeforeEnd, OnGuideStepBeforeEnd);
        RegisterEvent(TEventType.OnSwitchMainMenuBegin, OnSwitchMainMenuBegin);
        EventMgr.RegisterEvent<Vector3>(TEventType.PlayerFormationDragRotation, FaceCamera, this);
        EventMgr.RegisterEvent<RandomSoliderAck, int>(TEventType.RandomSoliderAck, _uiFormationDrawCard.OnRandomSoliderAck, this);
        EventMgr.RegisterEvent<RandomSoliderGetLuckAck>(TEventType.RandomSoliderGetLuckAck, _uiFormationDrawCard.OnRandomSoliderGetLuckAck, this);

        void Hear(TEventType type, Action handler) => EventMgr.RegisterEvent(type, handler, this);
    }

    protected override void UnregisterEvent()
    {
        base.UnregisterEvent();
        bag.Detach();
    }

    protected override void OnShown()
    {
        if (_isActive) return;

        _isActive = true;
        _isSpecial = Battle.FightType == BattleType.SPECIAL_LEVEL || Level.IsLevelSpecialReady;
        _showMainMenuSwitch = MenuOepnUtils.CheckFuncOpenState("Unlock_Bookmark");
        base.OnShown();
        GameLevelMgr.I.ActiveLevelObj();
        InputHandleDataLocator.I.Provide(new LevelInputHandleData());
        FrameUpdateMgr.RegisterLateUpdate(this, LateUpdate);
        advisesDraw = GameLevelMgr.I.showCardTip;
        GameLevelMgr.I.showCardTip = false;

        if (Battle.IsInBattle || Battle.IsReadyAutoBattle)
            ReturnToBattle();
        else
            Prepare();
    }

    protected override void OnHidden(bool isClearAll)
    {
        _isActive = false;
        EndAnnouncement();
        EndGuides();
        ShowPause(false);
        music.Cancel();
        if (Battle.IsInBattle)
        {
            Battle.IsBackgroundBattle |= _showMainMenuSwitch && Battle.SettlementData == null;
            WndMgr.Get<UILevelBlood>()?.Hide();
            AudioMgr.Instance.Alive?.Stop(GameAudioID.music_bg_stage);
        }

        if (!Battle.IsInBattle || _showMainMenuSwitch) UIMainPopup.I?.SetMenuRootState(true);

        // The field stays behind the result.
        GameInstance.MainCamera.Alive?.Enabled = Battle.SettlementData != null && Battle.IsInBattle;
        InputHandleDataLocator.I.Provide(null);
        Board?.OnCloseSynthesisTouch();
        bag.ShowFormationBag();
        _uiFormationDrawCard.EndFlights();
        BuffManager.I.Reset();
        SpriteManager.I.ReleaseImageSprite();
        FrameUpdateMgr.UnregisterLateUpdate(this);
        base.OnHidden(isClearAll);
    }

    static void FaceCamera(Vector3 angles)
    {
        GameLevelMgr.I.playerArmy.SetArmyActorRotation(angles);
        Level.SetArmyActorRotation(angles);
        GameLevelMgr.I.SetSceneDecRotation(angles);
    }

    void Prepare()
    {
        MapManager.I.PlayLevelBgm();
        UIMainPopup.I?.SetMenuRootState(false);
        bag.ShowFormationBag();
        SetData();
        GameLevelMgr.I.ResetArmy();
        FormationViews.InitCameraPosSetting();
        if (FightingCamController.I.isOpenPerspectiveRotation)
            Board?.OnOpenSynthesisTouch();
        else
            Board?.OnCloseSynthesisTouch();

        guidesAreDue = true;
    }

    void SetData()
    {
        bool isPastFirst = MenuOepnUtils.IsPassFirstGameLevel;
        ShowPreparation();
        _stopBtn.Active = spawnCard.Active = isPastFirst;
        _uiFormationDrawCard.SetActive(isPastFirst);
        (Battle.IsFightDone, Battle.IsFighting) = (true, false);
        InitSpawnLogic();
        InitAuto();
        InitHangUp();
        FightingCamController.I.Init(false, true);
        FightingCamController.I.StartDrag();
        _uiFormationDrawCard.UpdateDrawSlider();
        RefreshPanels();
    }

    void ShowPreparation()
    {
        _battleObj.Active = _returnBtn.Active = _TopResourceObj.Active = true;
        _battleInObj.Active = _power.Active = false;
    }

    void OnBagToggled(bool isOpen)
    {
        _battleObj.Active = _TopResourceObj.Active = !isOpen;
        _power.Active = isOpen;
        HideGuideLineSoliderSynthesis();
    }

    void OnCampGuideTrigger()
    {
        if (bag.IsOpen) bag.CloseFormation();
    }

    protected override void ReturnBtnClick()
    {
        if (bag.IsOpen)
            bag.CloseFormation();
        else
            QuitLevel(false);
    }

    /// <summary>Research may end at any time; it must not take the player out of the bag or a fight.</summary>
    void OnUpdateTech()
    {
        UpdateLevelInfo();
        if (_battleObj.Active) InitSpawnLogic();
    }

    void OnSwitchMainMenuBegin(object[] args)
    {
        if (args is ["Train", ..]) CloseSelf();
    }

    void LateUpdate(float deltaTime)
    {
        if (!_isActive) return;

        UpdateStartLock();
        StartPreparationGuides();
        UpdateTavernRedIcon(deltaTime);
        if (!Battle.IsFighting || _pause.Active) return;

        foreach (var hero in _uiHeroList) hero.Update();
        UpdateHangUpExpireTimeCD();
        UpdateSpawnCoolDown(deltaTime);
        WatchFieldTaps();
    }
}
