namespace UI;

/// <summary>Keeps the events' pages and tabs, and the page that is shown.</summary>
public sealed class UIActivityContext
{
    readonly Dictionary<long, UIActivity> pages = [];
    readonly UIActivityTabList tabs;
    readonly SceneObject activityRoot, bannerRoot;

    public UIActivityContext(UIActivityTabList tabs, SceneObject activityRoot, SceneObject bannerRoot)
    {
        this.tabs = tabs;
        this.activityRoot = activityRoot;
        this.bannerRoot = bannerRoot;
        tabs.Chosen += SwitchTo;
    }

    public UIActivity? Current { get; private set; }

    /// <summary>Appends new events, so that existing tabs don't move, and removes those that are no longer listed.</summary>
    public void LoadAll()
    {
        foreach (var activity in ActivityMgr.I.Activities)
        {
            if (pages.ContainsKey(activity.Id))
            {
                RefreshRedNum(activity.Id);
                continue;
            }

            pages[activity.Id] = new UIActivity(activity.Id, activity.Brief.ConfigId, activityRoot, bannerRoot);
            tabs.AddItem(activity);
        }

        // Remove all their tabs first, or the player could be redirected to one of them.
        long[] removed = [.. pages.Keys.Where(id => ActivityMgr.I.GetActivityById(id) == null)];
        foreach (long id in removed) tabs.RemoveItem(id);
        foreach (long id in removed) Remove(id);
    }

    /// <summary>Shows the page of an event, if it has one.</summary>
    public void SwitchTo(long actId)
    {
        if (!pages.TryGetValue(actId, out var page) || page == Current) return;

        Current?.Hide();
        Current = page;
        tabs.SelectItem(actId);
        page.Show();
    }

    public void AutoSelect()
    {
        if (tabs.First is { } first) SwitchTo(first);
    }

    public void Update(long actId)
    {
        RefreshRedNum(actId);
        if (Current?.Id == actId) Current.Refresh();
    }

    public void RefreshRedNum(long actId) => tabs.RefreshRedNum(actId);

    public void Hide()
    {
        Current?.Hide();
        Current = null;
        tabs.UnSelect();
    }

    public void Clear()
    {
        foreach (var page in pages.Values) page.Destroy();
        pages.Clear();
        Current = null;
    }

    /// <summary>Removes an event's page. If it is being shown, switches to the event's next run, or else to another event.</summary>
    void Remove(long actId)
    {
        if (!pages.Remove(actId, out var page)) return;

        bool wasShown = Current == page;
        if (wasShown) Current = null;
        page.Destroy();
        if (!wasShown) return;

        if (ActivityMgr.I.GetActivityByCfgId(page.ConfigId) is { } next) SwitchTo(next.Id);
        if (Current == null) AutoSelect();
    }
}
