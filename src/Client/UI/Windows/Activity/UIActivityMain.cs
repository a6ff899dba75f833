namespace UI;

public sealed class UIActivityMainData : PopupData
{
    /// <summary>The event to open with; 0 for the first.</summary>
    public long activityId;
}

/// <summary>The strip of tabs and its arrows, and the list that takes its place where there is room beside the page.</summary>
public sealed class UIActivityMainPop : UIWidget
{
    public ScrollArea SBarTab = null!;
    public SceneObject BtnLeft = null!, BtnRight = null!, Strip = null!, List = null!, Page = null!;
}

/// <summary>All events that are on for the player, each on a page with a tab of its own.</summary>
[Popup("Activity/UiActivityMain")]
public sealed class UIActivityMain : HistoricPopupLayer
{
    [PopupField("Root/Content/Pages")] SceneObject activityDetailRoot;
    [PopupField("Root/Content/Banner")] SceneObject activityBannerRoot;
    [PopupField("Root/NoActivityTips")] SceneObject noActivityTips;
    [PopupField("Root/TopResource")] TopResourceWidget resWidget;

    /// <summary>How much higher a page begins that has no tabs above it.</summary>
    const float StripHeight = 136;

    /// <summary>What the list takes at the left of the page, or of a broad one's own width.</summary>
    const float ListWidth = 540, Rim = 40;

    UIActivityMainPop ui = null!;
    UIActivityTabList tabs = null!;
    UIActivityContext context = null!;

    /// <summary>What the page has lost to the list at its left, and won above.</summary>
    Vector2 given;

    public override bool LFullScreen => true;

    public static void Open(UIActivityMainData? uiData) => PopupManager.I.ShowLayer<UIActivityMain>(uiData);

    /// <summary>A switch in the page of an event has changed what its tab counts.</summary>
    public void RefreshRedNum(long actId) => context.RefreshRedNum(actId);

    protected internal override void OnRefill(object? data) => context.SwitchTo(((UIActivityMainData)data!).activityId);

    protected override void OnLoad()
    {
        ui = sceneObject.Get<UIActivityMainPop>();
        tabs = new UIActivityTabList(ui);
        tabs.Chosen += _ => Columns.CloseDetails(sceneObject);
        context = new UIActivityContext(tabs, activityDetailRoot, activityBannerRoot);
        resWidget.SetJumpCallBack(null, () => Close());
    }

    protected override void OnShown()
    {
        FitTabs();
        resWidget.SetData();
        Every(1, () => context.Current?.UpdateSecond());
        UpdateEnable = true;

        // What is known shows at once; the server's list corrects it.
        LoadAllActv();
        ActivityGameData.I.ReqActvList(detail: true, isFirst: false);
    }

    protected override void OnUpdate(float deltaTime) => context.Current?.Update(deltaTime);

    protected override void OnHidden()
    {
        resWidget.Clear();
        context.Hide();
    }

    protected override void OnDestroyed() => context.Clear();

    [PopupEvent(TEventType.ScreenArranged)]
    void FitTabs()
    {
        float room = Screen.Beyond - (Columns.IsAtLeft(sceneObject) ? Columns.HalfWidth : 0);
        bool isBroad = Columns.IsBroad(sceneObject), isBeside = isBroad || Screen.IsWide && room >= ListWidth;
        (ui.List.Active, ui.Strip.Active) = (isBeside, !isBeside);
        ui.List.RectTransform.AnchoredPosition = ui.List.RectTransform.AnchoredPosition with { X = isBroad ? Rim : -ListWidth };
        tabs.IsBeside = isBeside;

        var gives = new Vector2(isBroad ? ListWidth - Rim : 0, isBeside ? StripHeight : 0);
        foreach (var part in new[] { ui.Page, activityDetailRoot, activityBannerRoot })
        {
            part.RectTransform.OffsetMin += new Vector2(gives.X - given.X, 0);
            part.RectTransform.OffsetMax += new Vector2(0, gives.Y - given.Y);
        }
        given = gives;
    }

    [PopupEvent(TEventType.ActvDetailUpdate)]
    void OnDetail(long actId) => context.Update(actId);

    [PopupEvent(TEventType.ActvListNtf)]
    void LoadAllActv()
    {
        context.LoadAll();
        noActivityTips.Active = ActivityMgr.I.ActiveActCount == 0;
        if (context.Current != null) return;

        if (Data is UIActivityMainData { activityId: not 0 } opened) context.SwitchTo(opened.activityId);
        if (context.Current == null) context.AutoSelect();
    }
}
