namespace UI;

/// <summary>
/// The main screen, in front of the windows of its tabs. Each part has its own file in the folder of its area, which also adds the members
/// that other windows need to this class.
/// </summary>
public sealed partial class UIMainPopup : SpecialSortingUI, IMainScreen, IHasParts
{
    /// <summary>The flag of the bottom menu in <see cref="SetGVActivity"/>, after those of the groups.</summary>
    public const int MenuBit = 1 << 8;

    const int TopBarGroup = 1, ComposeGroup = 4, MonthCardGroup = 5;

    /// <summary>Paths of the groups. Bit k of a mask stands for entry k.</summary>
    static readonly string[] groupPaths =
    [
        "content/Left_Top", "content/Up_Top", "content/Right_Top/Shop", "content/ChatButton", "content/Compose/composeButton",
        "content/Right_Top/ShopBtns/MonthCard", "content/ServiceButton", "content/Left_Top/Grid/Protect",
    ];

    [PopupField("")] UIMain widget;

    SceneObject[] gvObject = [];
    UIBaseSetOrderByEditor[] effects = [];

    /// <summary>Null outside the game, and until the main screen has loaded.</summary>
    public static UIMainPopup? I => WndMgr.GetProxy<UIMainPopup>(nameof(UIMainPopup)) is { IsLoaded: true } screen ? screen : null;

    public override string assetPath => "MainCity/UiMain";

    public override int SortingLayer => CustomSortingLayer.MainUI;

    public override ESortingOrder SortingOrder => (ESortingOrder)2;

    public override EUIResCacheTypeEnum UICahceType => EUIResCacheTypeEnum.IMMEDIATELY;

    public override WindowTraits Traits => WindowTraits.MainScreen;

    public float MenuHeight => Menu.Height;

    internal HudPart[] Parts { get; private set; } = [];

    internal UIMain Controls => widget;

    /// <summary>
    /// Shows or hides the groups of buttons in a bit mask. The game only does this with the menu, which is made invisible but stays active.
    /// </summary>
    public void SetGVActivity(int mask, bool active)
    {
        if (!IsLoaded) return;

        for (int group = 0; group < gvObject.Length; group++)
        {
            bool isNamed = (mask & 1 << group) != 0;
            if (isNamed && group != MonthCardGroup) gvObject[group].Active = active;
        }

        if ((mask & MenuBit) != 0) SetMenuRootState(active);
        HideLockedGroups();
    }

    /// <summary>Hides groups that don't belong to the current place or aren't unlocked yet.</summary>
    void HideLockedGroups()
    {
        bool showsCity = WorldSwitchMgr.I.ShowWorldType == WorldTypeEnum.CITY;
        if (!showsCity) gvObject[TopBarGroup].Active = false;
        if (!showsCity || !MenuOepnUtils.AutoMergeOpenState) gvObject[ComposeGroup].Active = false;
        if (!MenuOepnUtils.ChatOpenState) SetChatBtnState(false);
    }

    public void ShowMenu() => SetGVActivity(MenuBit, active: true);

    /// <summary>Updates everything to the current stage: the story or chapter behind the menu, buttons, red dots and guides.</summary>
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
