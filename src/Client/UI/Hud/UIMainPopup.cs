using Game.Data;
using Guide;
using Q5;
using UI.Utils;
using static UI.MainMenuConst;

namespace UI;

/// <summary>
/// The main screen, which stays under all other windows for the whole session. Each thing on it has a file of its own;
/// this one holds the life cycle that calls them.
/// </summary>
public sealed partial class UIMainPopup : SpecialSortingUI
{
    /// <summary>The bit of the bottom menu in <see cref="SetGVActivity"/>.</summary>
    public const int MenuRootGroup = 256;

    const int TopBarGroup = 1, ComposeGroup = 4, MonthCardGroup = 5;

    /// <summary>Entry k is switched by bit k.</summary>
    static readonly string[] GroupPaths =
    [
        "content/Left_Top", "content/Up_Top", "content/Right_Top/Shop", "content/ChatButton", "content/Compose/composeButton",
        "content/Right_Top/ShopBtns/MonthCard", "content/ServiceButton", "content/Left_Top/Grid/Protect",
    ];

    [PopupField("")] UIMain mWidget;
    [PopupField("content")] SceneObject _contentRoot;

    SceneObject[] m_GVObject = [];
    UIBaseSetOrderByEditor[] effects = [];
    NTimer.Timer? _phyPowerTimer, _unionHelpTimer;
    int _TutorialTimer;

    /// <summary>Null outside of play.</summary>
    public static UIMainPopup? I => WndMgr.GetProxy<UIMainPopup>(nameof(UIMainPopup));

    public override string assetPath => "MainCity/UiMain";

    public override int SortingLayer => CustomSortingLayer.MainUI;

    public override ESortingOrder SortingOrder => (ESortingOrder)2;

    public override EUIResCacheTypeEnum UICahceType => EUIResCacheTypeEnum.IMMEDIATELY;

    static int CurrentLevel => GameData.I.LevelData.CurrGameLevel;

    static bool IsTutorialDone => GuideMgr.I.IsGuideDone;

    public Transform GetContentTrans() => _contentRoot.Transform;

    /// <summary>Shows or hides the groups of buttons that a bit mask names. The menu stays active and only turns invisible.</summary>
    public void SetGVActivity(int mask, bool active)
    {
        if (!IsLoaded) return;

        for (int group = 0; group < m_GVObject.Length; group++)
            if ((mask & 1 << group) != 0 && group != MonthCardGroup) m_GVObject[group].Active = active;
        if ((mask & MenuRootGroup) != 0) SetMenuRootState(active);

        bool showsCity = WorldSwitchMgr.I.ShowWorldType == WorldTypeEnum.CITY;
        if (!showsCity) m_GVObject[TopBarGroup].Active = false;
        if (!showsCity || !MenuOepnUtils.AutoMergeOpenState) m_GVObject[ComposeGroup].Active = false;
        if (!MenuOepnUtils.ChatOpenState) SetChatBtnState(false);
    }

    /// <summary>Brings everything up to the current stage: the story or the chapter behind the menu, buttons, dots and guides.</summary>
    public void UpdateMainUIInfo(bool IsFromAdventureAck)
    {
        if (!IsLoaded) return;

        ShowStoryOrChapter();
        SwitchOpenClose();
        OnRefreshChapterTaskNode(false);
        OnShowMenu();
        RefreshActivtyRedNum();
        OnNumHeroRedPointRefresh();
        OnNumMailRedPointRefresh();
        SetShowUnionMoveCityTipsState(GamePlayerPrefs.GetInt(MoveCityTipKey) == 1);
        FlushVipInfo();
        CheckUnForceGuideFinger();
    }

    public void OnShownChapter(bool visible)
    {
        if (visible)
            WndMgr.Show<UIGameChapter>();
        else
            WndMgr.Hide<UIGameChapter>();
    }

    public void CheckUnForceGuideFinger()
    {
        NTimer.Destroy(_TutorialTimer);
        if (CurrentLevel >= 1) _TutorialTimer = NTimer.CountDown(.01f, StartStageGuide);
    }

    protected override void OnLoad()
    {
        effects = sceneObject.AllBelow<UIBaseSetOrderByEditor>(inactive: true);
        m_GVObject = [.. GroupPaths.Select(sceneObject.Child)];

        InitChatMsg();
        InitUnionHelp();
        if (!Q5R8Config.I.Map_Delay_Init) InitMainMap();
        InitMainFight();
        InitMainClick();
        InitMainFlush();
        InitMainWorldMiniMap();
        InitMainMenuNew();
        InitMapShowWidgetFilter();
        InitRssInfo();
        InitSpecialSkeletalHero();

        SetMainClickData();
        SetMainFightData();
        SetShopAnim();
        SetAutoImg();
        WndMgr.Show<UIPlayerProgress>();
    }

    protected override void RegisterEvent()
    {
        RegisterEvent(TEventType.HideUI, OnHideUI);
        On(TEventType.InitializeCity, OnInitializeCity);
        RegisterEventOnUIMainClick();
        RegisterEventOnUIMainFight();
        RegisterEventOnUIMainFlush();
        RegisterEventOnUIMainMenuHeroEvent();
        RegisterEventOnUIMainMenuHeroSkill();
        RegisterEventOnUIMainTroop();
        RegisterEventOnUIMainWorldMiniMap();
        RegisterEventOnUIMainSpecialHero();
    }

    protected override void OnShown()
    {
        if (_animBreak) ChangeBtnAnim(lastBtnKey, curBtnKey);
        _animBreak = false;
        foreach (var effect in effects) effect.RefreshOrder();

        UpdateEnable = true;
        mWidget.GoFormation.Active = true;
        mWidget.BtnBuild.Active = false;
        UpdateMainUIInfo(false);
        if (MenuOepnUtils.IsPassFirstGameLevel) OnShownChapter(curBtnKey == TRAIN);
        RefreshRssInfo();
        UpdateMainTroop();
        GetMyPowerPlace();

        GameData.I.AllianceData.MessageBoardData.StartTimerReq();
        if (LPlayer.I.IsPlayerInUnion()) LChatRoomMgr.I.RequestAllUnionChatRoom();

        NTimer.TickNoPool(ref _phyPowerTimer, NTimer.INF, 2, RefreshWorldPower);
        NTimer.TickNoPool(ref _unionHelpTimer, NTimer.INF, 1, UnionHelpSpeedUpTime);
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, UpdatePerSecond);
        EventMgr.FireEvent(TEventType.ShowUIMain);
    }

    protected override void Update(float deltaTime)
    {
        MapCenterPos();
        OnBuildBtnStatusUpdate();
        giftShortcuts.Step(deltaTime);
    }

    protected override void UnregisterEvent()
    {
        base.UnregisterEvent();
        UnRegisterEventOnUIMainTroop();
        UnRegisterEventOnUIMainWorldMiniMap();
    }

    protected override void OnHidden(bool isClearAll)
    {
        DisplayCount = 0;
        NTimer.Destroy(_TutorialTimer);
        NTimer.SafeDestroy(ref _phyPowerTimer);
        NTimer.SafeDestroy(ref _unionHelpTimer);
        FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);
        StopChapterTaskRoutines();

        ClearMainMap();
        ClearMainFlush();
        ClearMainWorldMiniMap();
        ClearHeroEvent();
        mainChatMsg?.SetVisable(false);
        RemoveSpecialSkeletalHero();
    }

    protected override void OnDestroyed()
    {
        NTimer.SafeDestroy(ref shopWiggleTimer);
        NTimer.SafeDestroy(ref _menuBtnGetItemEffectTimer);
        popGiftBtn.Destroy();
        adEventWidget.Destroy();
        ClearChatMsg();
    }

    static bool IsOpen(string unlockKey) => MenuOepnUtils.CheckFuncOpenState(unlockKey);

    static bool IsOpenOrSayWhy(string unlockKey) => MenuOepnUtils.CheckFuncOpenState(unlockKey, isShowFalseTips: true);

    static void ShowStoryOrChapter()
    {
        if (MenuOepnUtils.IsPassFirstGameLevel)
        {
            if (WndMgr.IsUIShow<UIGuideBeginStory>()) WndMgr.Hide<UIGuideBeginStory>();
            UIGameChapter.I.SetObjectState();
        }
        else if (CurrentLevel > 0)
        {
            WndMgr.Show<UIGuideBeginStory>();
        }
    }

    static void StartStageGuide()
    {
        // Stage 2 is the first that is begun from the menu.
        if (CurrentLevel == 2)
            StartGuide(new UIGuidItem { UIName = nameof(UIMainPopup), UIItem = TrainPath, slide = true, isEnforce = true, HideBGMask = true });
        else if (CurrentLevel != 6)
            GuideConfig.DoTriigerGuide(TriggerGuideEnum.EnterMainUI, CurrentLevel, false);
    }

    static void StartGuide(params ReadOnlySpan<UIGuidItem> steps)
    {
        var guide = new UIGuidData();
        guide.guidItems.AddRange(steps);
        UIGuid.StartGuid(guide, true);
    }

    /// <summary>Hears events until the window is hidden. An event has one handler: a later one replaces it.</summary>
    void On(TEventType type, Action handler) => EventMgr.RegisterEvent(type, handler, this);

    void On(ReadOnlySpan<TEventType> types, Action handler)
    {
        foreach (var type in types) On(type, handler);
    }

    void OnHideUI(object[]? args)
    {
        GameData.I.UnlockData.ShowUnlcok();
        if (args is [string name, ..] && name != nameof(UIGuid)) RestartRoutine(PromotionGuideRoutine, ShowChapterTaskGuideFinger());
    }

    void UpdatePerSecond(float seconds)
    {
        UpdateTroopsPerSecond();
        CheckRefreshTechRedPoint();
    }
}
