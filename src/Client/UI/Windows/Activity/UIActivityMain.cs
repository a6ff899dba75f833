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
    [PopupField("Root/Content/Pages")] SceneObject m_ActivityDetailRoot;
    [PopupField("Root/Content/Banner")] SceneObject m_ActivityBannerRoot;
    [PopupField("Root/Content/Tab/Tab/View/TabItem")] SceneObject m_ActivityTabTemplate;
    [PopupField("Root/Content/Tab/Tab/View/Content")] SceneObject m_ActivityGroupRoot;
    [PopupField("Root/NoActivityTips")] SceneObject m_NoActivityTips;
    [PopupField("Root/TopResource")] TopResourceWidget resWidget;

    UIActivityContext m_Context = null!;

    public override bool LFullScreen => true;

    public static void Open(UIActivityMainData? uiData) => PopupManager.I.ShowLayer<UIActivityMain>(uiData);

    /// <returns>False when the event isn't on: callers say so in their own words.</returns>
    public static bool ShowActivity(long activityId)
    {
        if (ActivityMgr.I.GetActivityById(activityId) == null) return false;

        if (PopupManager.I.FindPopup<UIActivityMain>() is { IsShow: true } open)
            open.m_Context.SwitchTo(activityId);
        else
            Open(new UIActivityMainData { activityId = activityId });
        return true;
    }

    /// <inheritdoc cref="ShowActivity"/>
    public static bool ShowActivityByCfgId(int activityCfgId) =>
        ActivityMgr.I.GetActivityByCfgId(activityCfgId) is { } activity && ShowActivity(activity.Id);

    /// <summary>A switch in the page of an event has changed what its tab counts.</summary>
    public void RefreshRedNum(long actId) => m_Context.RefreshRedNum(actId);

    protected override void OnLoad()
    {
        var tabs = new UIActivityTabList(m_ActivityGroupRoot, m_ActivityTabTemplate, sceneObject.Get<UIActivityMainPop>());
        m_Context = new UIActivityContext(tabs, m_ActivityDetailRoot, m_ActivityBannerRoot);
        resWidget.SetJumpCallBack(null, () => Close());
    }

    protected override void OnShown()
    {
        resWidget.SetData();
        Every(1, () => m_Context.Current?.UpdateSecond());
        UpdateEnable = true;

        // What is known shows at once; the server's list corrects it.
        LoadAllActv();
        ActivityGameData.I.ReqActvList(detail: true, isFirst: false);
    }

    protected override void OnUpdate(float deltaTime) => m_Context.Current?.Update(deltaTime);

    protected override void OnHidden()
    {
        resWidget.Clear();
        m_Context.Hide();
    }

    protected override void OnDestroyed() => m_Context.Clear();

    [PopupEvent(TEventType.ActvDetailUpdate)]
    void OnDetail(long actId) => m_Context.Update(actId);

    [PopupEvent(TEventType.ActvListNtf)]
    void LoadAllActv()
    {
        m_Context.LoadAll();
        m_NoActivityTips.Active = ActivityMgr.I.ActiveActCount == 0;
        if (m_Context.Current != null) return;

        if (Data is UIActivityMainData { activityId: not 0 } opened) m_Context.SwitchTo(opened.activityId);
        if (m_Context.Current == null) m_Context.AutoSelect();
    }
}
