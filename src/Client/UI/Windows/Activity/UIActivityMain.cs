namespace UI;

public sealed class UIActivityMainData : PopupData
{
    /// <summary>Event to show first; 0 for the first in the list.</summary>
    public long activityId;
}

/// <summary>The strip of tabs with its arrows, and the list that replaces it beside a wide page.</summary>
public sealed class UIActivityMainPop : UIWidget
{
    public ScrollArea SBarTab;
    public SceneObject BtnLeft, BtnRight, List;
}

/// <summary>The player's events and the calendar, each with a tab.</summary>
[Popup("Activity/UiActivityMain")]
public sealed class UIActivityMain : HistoricPopupLayer
{
    [PopupField("Root/Content/Pages")] SceneObject activityDetailRoot;
    [PopupField("Root/Content/Banner")] SceneObject activityBannerRoot;
    [PopupField("Root/NoActivityTips")] SceneObject noActivityTips;
    [PopupField("Root/TopResource")] TopResourceWidget resWidget;

    UIActivityTabList tabs = null!;
    UIActivityContext context = null!;

    public override bool LFullScreen => true;

    public static void Open(UIActivityMainData? uiData) => PopupManager.I.ShowLayer<UIActivityMain>(uiData);

    protected internal override void OnDataUpdated(object? data) => context.SwitchTo(((UIActivityMainData)data!).activityId);

    protected override void OnLoad()
    {
        tabs = new UIActivityTabList(sceneObject.Get<UIActivityMainPop>());
        context = new UIActivityContext(tabs, activityDetailRoot, activityBannerRoot);
        resWidget.SetJumpCallBack(null, () => Close());
    }

    protected override void OnShown()
    {
        FitTabs();
        resWidget.SetData();
        Every(1, () => context.Current?.UpdateSecond());
        UpdateEnable = true;

        // Show the known events right away; the server's answer corrects them.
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

    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void FitTabs() => tabs.Place(beside: Columns.IsBroad(sceneObject));

    [PopupEvent(TEventType.RefreshActvRedPoint)]
    void UpdateCounts() => tabs.RefreshRedNums();

    [PopupEvent(TEventType.ActvDetailUpdate)]
    void OnDetailsUpdated(long actId) => context.Update(actId);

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
