namespace UI;

/// <summary>Which events have a tab, and which page is in sight.</summary>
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

    /// <summary>Adds what is new behind the others, so that no tab moves from its place, and takes away what has ended.</summary>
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

        // All tabs of what has ended go first, or the player would be led on to one of them.
        long[] ended = [.. pages.Keys.Where(id => ActivityMgr.I.GetActivityById(id) == null)];
        foreach (long id in ended) tabs.RemoveItem(id);
        foreach (long id in ended) Remove(id);
    }

    /// <summary>An event without a page changes nothing.</summary>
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
        foreach (long id in pages.Keys.ToArray())
        {
            pages.Remove(id, out var page);
            page!.Destroy();
        }
        Current = null;
    }

    /// <summary>Who looks at an event that begins anew stays with it.</summary>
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

/// <summary>The tabs: a strip with an arrow at each end, or a list where there is room for it beside the page.</summary>
public sealed class UIActivityTabList
{
    const float RowGap = 12, ListRim = 36;

    readonly OrderedDictionary<long, UIActivityTabListItem> items = [];
    readonly ScrollArea strip;
    readonly SceneObject list, back, on;
    readonly float tallestList;

    public UIActivityTabList(UIActivityMainPop ui)
    {
        strip = ui.SBarTab;
        list = ui.List;
        back = ui.BtnLeft;
        on = ui.BtnRight;
        tallestList = list.RectTransform.Size.Y;
        back.OnEachClick(() => Step(-1));
        on.OnEachClick(() => Step(1));
    }

    public event Action<long>? Chosen;

    public bool IsBeside
    {
        get;
        set
        {
            if (field == value) return;

            field = value;
            foreach (var (id, old) in items.ToArray())
            {
                items[id] = NewItem(old.Activity);
                items[id].SetSelectState(old.Selected);
                old.Destroy();
                old.rootObj.Destroy();
            }

            FitList();
            BringChosenIntoSight();
        }
    }

    public long? First => items.Count > 0 ? items.GetAt(0).Key : null;

    public void AddItem(Activity activity)
    {
        items[activity.Id] = NewItem(activity);
        FitList();
        FitArrows();
    }

    public void RemoveItem(long actId)
    {
        if (!items.Remove(actId, out var item)) return;

        item.Destroy();
        item.rootObj.Destroy();
        FitList();
        FitArrows();
    }

    public void SelectItem(long actId)
    {
        foreach (var (id, item) in items) item.SetSelectState(id == actId);
        FitArrows();
        BringChosenIntoSight();
    }

    public void UnSelect()
    {
        foreach (var item in items.Values) item.SetSelectState(false);
    }

    public void RefreshRedNum(long actId) => items.GetValueOrDefault(actId)?.RefreshRedPoint();

    public void RefreshRedNums()
    {
        foreach (var item in items.Values) item.RefreshRedPoint();
    }

    UIActivityTabListItem NewItem(Activity activity)
    {
        var tab = IsBeside
            ? list.Child("View/Item").Clone(list.Child("View/Content"))
            : strip.SceneObject.Child("TabItem").Clone(strip.SceneObject.Child("Content"));
        tab.Active = true;
        var item = new UIActivityTabListItem(tab, activity);
        item.OnSelected += id => Chosen?.Invoke(id);
        return item;
    }

    /// <summary>The list is as long as its rows, and scrolls when they are too many.</summary>
    void FitList()
    {
        if (!IsBeside) return;

        float row = list.Child("View/Item").RectTransform.Size.Y + RowGap;
        list.RectTransform.Size = list.RectTransform.Size with { Y = Math.Min(tallestList, items.Count * row - RowGap + 2 * ListRim) };
    }

    void BringChosenIntoSight()
    {
        if (IsBeside || items.Values.FirstOrDefault(item => item.Selected) is not { } chosen) return;

        var tab = chosen.rootObj.Get<SkelnTab>();
        strip.Content.LayoutNow();
        strip.Normalized = strip.Normalized with { X = UIHelper.GetTargetLabHorPos(tab, strip, strip.Content.SceneObject.Get<LayoutGroup>()) };
    }

    int ChosenPlace() => items.Values.ToList().FindIndex(item => item.Selected);

    /// <summary>An arrow is there while it leads to another tab.</summary>
    void FitArrows()
    {
        int chosen = ChosenPlace();
        back.Active = chosen > 0;
        on.Active = chosen < items.Count - 1;
    }

    void Step(int by)
    {
        if (items.Count == 0) return;

        int next = Math.Clamp(ChosenPlace() + by, 0, items.Count - 1);
        items.GetAt(next).Value.Choose();
        UIHelper.ScrollToTab(strip, next, items.Count);
    }
}

/// <summary>The tab of an event: its picture, and how many rewards wait.</summary>
public sealed class UIActivityTabListItem : UIWidgetBase
{
    [PopupField("On")] SceneObject on;
    [PopupField("Off")] SceneObject off;
    [PopupField("On/Icon")] Image iconOn;
    [PopupField("Off/Icon")] Image iconOff;
    [PopupField("On/Name", mandatory: false)] Text? nameOn;
    [PopupField("Off/Name", mandatory: false)] Text? nameOff;
    [PopupField("red")] SceneObject redPoint;
    [PopupField("red/Text")] Text redPointNum;

    public UIActivityTabListItem(SceneObject tab, Activity activity) : base(tab)
    {
        Activity = activity;
        nameOn.Alive?.Value = activity.Brief.Name;
        nameOff.Alive?.Value = activity.Brief.Name;
        UIHelper.SetImage(iconOn, activity.Brief.TitleIcon, "Activity");
        UIHelper.SetImage(iconOff, activity.Brief.TitleIcon, "Activity");
        tab.Get<SkelnTab>().AddTabClickEvent(Click);
        SetSelectState(false);
        RefreshRedPoint();
    }

    public event Action<long>? OnSelected;

    public Activity Activity { get; }

    public bool Selected { get; private set; }

    public void SetSelectState(bool selected)
    {
        Selected = selected;
        rootObj.Get<SkelnTab>().On = selected;
        on.Active = selected;
        off.Active = !selected;
    }

    public void RefreshRedPoint()
    {
        int count = Activity.Content.RedNum;
        redPoint.Active = count > 0;
        redPointNum.Value = $"{count}";
    }

    public void Choose() => OnSelected?.Invoke(Activity.Id);

    void Click()
    {
        if (Selected) return;

        Choose();
        ActivityGameData.I.ReqActvInfo(Activity.Id);
    }
}
