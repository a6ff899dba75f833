namespace UI;

/// <summary>The page of the alliance's shop: daily and weekly goods on shelves, some of which a technology opens.</summary>
public sealed class AllianceShopWidget(SceneObject root) : UIWidgetBase(root)
{
    const string Banner = "Root/TopMask/Time/BannerAllianceShop";

    [PopupField("Root/ScrollView")] SkelnLoopListView loopListView;
    [PopupField(Banner)] SceneObject shopPage;
    [PopupField(Banner + "/Title")] Text title;
    [PopupField(Banner + "/Desc")] Text desc;
    [PopupField(Banner + "/BG/Text")] Text countdown;
    [PopupField(Banner + "/BannerDaily")] SceneObject daily;
    [PopupField(Banner + "/BannerWeek")] SceneObject weekly;
    [PopupField(Banner + "/TopTab/tabs")] SkelnTabGroup tabs;

    [PopupField("Root/Week")] SceneObject week;
    [PopupField("Root/Week/ScrollView")] SkelnLoopListView weekList;
    [PopupField("Root/Week/Clock/Text")] Text weekCountdown;

    AllianceShelves shelves = null!, weekShelves = null!;

    public bool IsShown => shopPage.Active;

    public override void OnShow()
    {
        SetVisible(true);
        TurnTo(UnionShopType.Day);
    }

    public void Hide() => SetVisible(false);

    public void FlushPanel()
    {
        if (IsShown) shelves.Refresh();
        if (week.Active) weekShelves.Refresh();
    }

    /// <summary>Called when the alliance may have got the technology of a shelf.</summary>
    public void OnRefreshTech()
    {
        if (IsShown) shelves.Fill(fromStart: false);
        if (week.Active) weekShelves.Fill(fromStart: false);
    }

    public void ShowTimeLeft()
    {
        if (IsShown) shelves.ShowTimeLeft();
        if (week.Active) weekShelves.ShowTimeLeft();
    }

    /// <summary>Shows the goods of the week beside those of the day while the shop has the screen to itself.</summary>
    public void ShowWeek()
    {
        week.Active = IsShown && Columns.IsBroad(rootObj);
        ShowTitle();
        if (!week.Active) return;

        TurnTo(UnionShopType.Day);
        weekShelves.Show(UnionShopType.Week);
    }

    protected override void OnInit()
    {
        shelves = new(loopListView, countdown);
        weekShelves = new(weekList, weekCountdown);
        foreach (var (index, tab) in tabs.SceneObject.Children.Index())
            tab.Get<SkelnTab>().AddTabClickEvent(() => ShowTab((UnionShopType)(index + 1)));

        // The banners turn like pages.
        daily.OnSwipe(step => step > 0 && !Columns.IsBroad(rootObj) && TurnTo(UnionShopType.Week), leastWay: 1);
        weekly.OnSwipe(step => step < 0 && TurnTo(UnionShopType.Day), leastWay: 1);
    }

    bool TurnTo(UnionShopType tab)
    {
        tabs.TurnTabOn(tabs.SceneObject.Children[(int)tab - 1].Get<SkelnTab>());
        ShowTab(tab);
        return true;
    }

    void SetVisible(bool isVisible)
    {
        shopPage.Active = isVisible;
        loopListView.SceneObject.Active = isVisible;
    }

    void ShowTab(UnionShopType tab)
    {
        daily.Active = tab == UnionShopType.Day;
        weekly.Active = tab == UnionShopType.Week;
        ShowTitle();
        desc.Value = $"<color=#734B21>{LocalizationMgr.Get("Union_Store_Subtitle")}</color>";
        shelves.Show(tab);
    }

    void ShowTitle()
    {
        string ofOnePeriod = daily.Active ? "Alliance_Store_Daily_Title" : "Alliance_Store_Weekly_Title";
        title.Value = LocalizationMgr.Get(week.Active ? "Union_Store_Title" : ofOnePeriod);
    }
}
