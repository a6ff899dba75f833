using Game.Data;

namespace UI;

public sealed class UIActivityMainData : PopupData
{
    /// <summary>The event to open with; 0 for the first.</summary>
    public long activityId;
}

/// <summary>The strip of tabs and its arrows.</summary>
public sealed class UIActivityMainPop : UIWidget
{
    public ScrollArea SBarTab = null!;
    public SceneObject BtnLeft = null!, BtnRight = null!;
}

/// <summary>All events that are on for the player, each on a page with a tab of its own.</summary>
[Popup("Activity/UiActivityMain")]
public sealed class UIActivityMain : HistoricPopupLayer
{
    [PopupField("Root/Content/Pages")] SceneObject activityDetailRoot;
    [PopupField("Root/Content/Banner")] SceneObject activityBannerRoot;
    [PopupField("Root/Content/Tab/Tab/View/TabItem")] SceneObject activityTabTemplate;
    [PopupField("Root/Content/Tab/Tab/View/Content")] SceneObject activityGroupRoot;
    [PopupField("Root/NoActivityTips")] SceneObject noActivityTips;
    [PopupField("Root/TopResource")] TopResourceWidget resWidget;

    UIActivityContext context = null!;

    public override bool LFullScreen => true;

    public static void Open(UIActivityMainData? uiData) => PopupManager.I.ShowLayer<UIActivityMain>(uiData);

    /// <returns>False when the event isn't on: callers say so in their own words.</returns>
    public static bool ShowActivity(long activityId)
    {
        if (ActivityMgr.I.GetActivityById(activityId) == null) return false;

        if (PopupManager.I.FindPopup<UIActivityMain>() is { IsShow: true } open)
            open.context.SwitchTo(activityId);
        else
            Open(new UIActivityMainData { activityId = activityId });
        return true;
    }

    /// <inheritdoc cref="ShowActivity"/>
    public static bool ShowActivityByCfgId(int activityCfgId) =>
        ActivityMgr.I.GetActivityByCfgId(activityCfgId) is { } activity && ShowActivity(activity.Id);

    /// <summary>A switch in the page of an event has changed what its tab counts.</summary>
    public void RefreshRedNum(long actId) => context.RefreshRedNum(actId);

    protected override void OnLoad()
    {
        var tabs = new UIActivityTabList(activityGroupRoot, activityTabTemplate, sceneObject.Get<UIActivityMainPop>());
        context = new UIActivityContext(tabs, activityDetailRoot, activityBannerRoot);
        resWidget.SetJumpCallBack(null, () => Close());
    }

    protected override void OnShown()
    {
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

    [PopupEvent(TEventType.ActvDetailUpdate)]
    void OnDetail(long actId) => context.Update(actId);

    [PopupEvent(TEventType.ActivityDel)]
    void OnEnded(long actId) => context.Remove(actId);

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
