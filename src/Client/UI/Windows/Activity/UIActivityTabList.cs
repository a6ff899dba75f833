namespace UI;

/// <summary>The events' tabs: a strip with an arrow at each end, or a list beside the page if there is room for it.</summary>
public sealed class UIActivityTabList
{
    const float RowGap = 12;
    const float ListMargin = 36;

    readonly OrderedDictionary<long, UIActivityTabListItem> items = [];
    readonly ScrollArea strip;
    readonly SceneObject list, back, forward;
    readonly float maxListHeight;

    /// <summary>True if the tabs are a list beside the page, false if they are a strip above it.</summary>
    bool isBeside;

    public UIActivityTabList(UIActivityMainPop ui)
    {
        strip = ui.SBarTab;
        list = ui.List;
        back = ui.BtnLeft;
        forward = ui.BtnRight;
        maxListHeight = list.RectTransform.Size.Y;
        back.OnEachClick(() => Step(-1));
        forward.OnEachClick(() => Step(1));
        strip.Changed += _ => MarkArrows();
    }

    public event Action<long>? Chosen;

    public long? First => items.Count > 0 ? items.GetAt(0).Key : null;

    /// <summary>Switches between the list beside the page and the strip above it. This recreates all tabs.</summary>
    public void Place(bool beside)
    {
        if (isBeside == beside) return;

        isBeside = beside;
        foreach (var (id, old) in items.ToArray())
        {
            items[id] = NewItem(old.Activity);
            items[id].SetSelectState(old.Selected);
            old.Destroy();
            old.rootObj.Destroy();
        }

        FitList();
        ScrollToSelected();
    }

    public void AddItem(Activity activity)
    {
        items[activity.Id] = NewItem(activity);
        FitList();
        UpdateArrows();
    }

    public void RemoveItem(long actId)
    {
        if (!items.Remove(actId, out var item)) return;

        item.Destroy();
        item.rootObj.Destroy();
        FitList();
        UpdateArrows();
    }

    public void SelectItem(long actId)
    {
        foreach (var (id, item) in items) item.SetSelectState(id == actId);
        UpdateArrows();
        ScrollToSelected();
    }

    public void UnSelect()
    {
        foreach (var item in items.Values) item.SetSelectState(false);
    }

    public void RefreshRedNum(long actId)
    {
        items.GetValueOrDefault(actId)?.RefreshRedPoint();
        MarkArrows();
    }

    public void RefreshRedNums()
    {
        foreach (var item in items.Values) item.RefreshRedPoint();
        MarkArrows();
    }

    UIActivityTabListItem NewItem(Activity activity)
    {
        var tab = isBeside
            ? list.Child("View/Item").Clone(list.Child("View/Content"))
            : strip.SceneObject.Child("TabItem").Clone(strip.SceneObject.Child("Content"));
        tab.Active = true;
        var item = new UIActivityTabListItem(tab, activity);
        item.OnSelected += id => Chosen?.Invoke(id);
        return item;
    }

    /// <summary>Adjusts the list's height to its rows. It scrolls if there are too many.</summary>
    void FitList()
    {
        if (!isBeside) return;

        float row = list.Child("View/Item").RectTransform.Size.Y + RowGap;
        list.RectTransform.Size = list.RectTransform.Size with { Y = Math.Min(maxListHeight, items.Count * row - RowGap + 2 * ListMargin) };
    }

    void ScrollToSelected()
    {
        if (isBeside || items.Values.FirstOrDefault(item => item.Selected) is not { } chosen) return;

        strip.Content.LayoutNow();
        var tab = chosen.rootObj.Get<SkelnTab>();
        float place = UIHelper.GetTargetLabHorPos(tab, strip, strip.Content.SceneObject.Get<LayoutGroup>());
        strip.Normalized = strip.Normalized with { X = place };
    }

    int SelectedIndex() => items.Values.ToList().FindIndex(item => item.Selected);

    /// <summary>Shows each arrow only while there is a tab in its direction.</summary>
    void UpdateArrows()
    {
        int chosen = SelectedIndex();
        back.Active = chosen > 0;
        forward.Active = chosen < items.Count - 1;
    }

    void MarkArrows()
    {
        if (!isBeside) UIHelper.MarkArrows(strip, back, forward, items.Values.Select(item => item.redPoint));
    }

    void Step(int by)
    {
        if (items.Count == 0) return;

        int next = Math.Clamp(SelectedIndex() + by, 0, items.Count - 1);
        items.GetAt(next).Value.Choose();
        UIHelper.ScrollToTab(strip, next, items.Count);
    }
}

/// <summary>Tab of an event, with its icon and the number in its red dot.</summary>
public sealed class UIActivityTabListItem : UIWidgetBase
{
    [PopupField("On")] SceneObject on;
    [PopupField("Off")] SceneObject off;
    [PopupField("On/Icon")] Image iconOn;
    [PopupField("Off/Icon")] Image iconOff;
    [PopupField("On/Name", mandatory: false)] Text? nameOn;
    [PopupField("Off/Name", mandatory: false)] Text? nameOff;
    [PopupField("red")] public SceneObject redPoint;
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
