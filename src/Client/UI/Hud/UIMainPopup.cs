namespace UI;

/// <summary>
/// The main screen, which stays under all other windows for the whole session. It only holds its parts together: each has a file of its
/// own, in the folder of its area, which also adds to this class what other windows ask of the part.
/// </summary>
public sealed partial class UIMainPopup : SpecialSortingUI, IMainScreen, IHasParts
{
    /// <summary>The bit of the bottom menu in <see cref="SetGVActivity"/>: the one after those of the groups.</summary>
    public const int MenuBit = 1 << 8;

    const int TopBarGroup = 1, ComposeGroup = 4, MonthCardGroup = 5;

    /// <summary>Entry k is switched by bit k.</summary>
    static readonly string[] groupPaths =
    [
        "content/Left_Top", "content/Up_Top", "content/Right_Top/Shop", "content/ChatButton", "content/Compose/composeButton",
        "content/Right_Top/ShopBtns/MonthCard", "content/ServiceButton", "content/Left_Top/Grid/Protect",
    ];

    [PopupField("")] UIMain widget;

    SceneObject[] gvObject = [];
    UIBaseSetOrderByEditor[] effects = [];

    /// <summary>Null outside of play, and until its parts are there.</summary>
    public static UIMainPopup? I => WndMgr.GetProxy<UIMainPopup>(nameof(UIMainPopup)) is { IsLoaded: true } screen ? screen : null;

    public override string assetPath => "MainCity/UiMain";

    public override int SortingLayer => CustomSortingLayer.MainUI;

    public override ESortingOrder SortingOrder => (ESortingOrder)2;

    public override EUIResCacheTypeEnum UICahceType => EUIResCacheTypeEnum.IMMEDIATELY;

    public override WindowTraits Traits => WindowTraits.MainScreen;

    public float MenuHeight => Menu.Height;

    internal HudPart[] Parts { get; private set; } = [];

    internal UIMain Controls => widget;

    /// <summary>Shows or hides the groups of buttons that a bit mask names. The menu stays active and only turns invisible.</summary>
    public void SetGVActivity(int mask, bool active)
    {
        if (!IsLoaded) return;

        for (int group = 0; group < gvObject.Length; group++)
        {
            bool isNamed = (mask & 1 << group) != 0;
            if (isNamed && group != MonthCardGroup) gvObject[group].Active = active;
        }

        if ((mask & MenuBit) != 0) SetMenuRootState(active);
        HideWhatIsClosed();
    }

    /// <summary>Hides the groups that don't belong to this place, or that the player hasn't reached yet.</summary>
    void HideWhatIsClosed()
    {
        bool showsCity = WorldSwitchMgr.I.ShowWorldType == WorldTypeEnum.CITY;
        if (!showsCity) gvObject[TopBarGroup].Active = false;
        if (!showsCity || !MenuOepnUtils.AutoMergeOpenState) gvObject[ComposeGroup].Active = false;
        if (!MenuOepnUtils.ChatOpenState) SetChatBtnState(false);
    }

    public void ShowMenu() => SetGVActivity(MenuBit, active: true);

    /// <summary>Brings everything up to the current stage: the story or the chapter behind the menu, buttons, dots and guides.</summary>
    public void UpdateMainUIInfo(bool IsFromAdventureAck)
    {
        if (!IsLoaded) return;

        TrainTab.ShowStoryOrChapter();
        foreach (var part in Parts) part.Refresh();
    }

    protected override void OnLoad()
    {
        effects = sceneObject.AllBelow<UIBaseSetOrderByEditor>(inactive: true);
        gvObject = [.. groupPaths.Select(sceneObject.Child)];
        Parts = FindParts<HudPart>();
        foreach (var part in Parts) part.Load(this);
        WndMgr.Show<UIPlayerProgress>();
    }

    protected override void RegisterEvent()
    {
        RegisterEvent(TEventType.OnCloseAllDeepUI, () => PopupManager.I.ClearAllDeepUI());
        RegisterEvent(TEventType.StageInfoReceived, () => UpdateMainUIInfo(IsFromAdventureAck: true));
    }

    protected override void OnShown()
    {
        foreach (var effect in effects) effect.RefreshOrder();
        foreach (var part in Parts) part.Show();
        UpdateMainUIInfo(IsFromAdventureAck: false);
        if (MenuOepnUtils.IsPassFirstGameLevel) OnShownChapter(CurrentTabKey == TRAIN);

        UpdateEnable = true;
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, UpdatePerSecond);
        EventMgr.FireEvent(TEventType.ShowUIMain);
    }

    protected override void Update(float deltaTime)
    {
        foreach (var part in Parts) part.OnUpdate(deltaTime);
    }

    protected override void OnHidden(bool isClearAll)
    {
        FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);
        foreach (var part in Parts) part.Hide();
    }

    void UpdatePerSecond(float seconds)
    {
        foreach (var part in Parts) part.OnSecond();
    }
}
