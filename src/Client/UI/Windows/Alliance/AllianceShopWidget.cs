namespace UI;

/// <summary>The alliance shop's page: shelves with daily and weekly goods, some of which must be unlocked by a technology.</summary>
public sealed class AllianceShopWidget(SceneObject root) : UIWidgetBase(root)
{
    const string Banner = "Root/TopMask/Time/BannerAllianceShop";

    [PopupField("Root/ScrollView")] SkelnLoopListView loopListView;
    [PopupField(Banner)] SceneObject shopBanner;
    [PopupField(Banner + "/Title")] Text title;
    [PopupField(Banner + "/Desc")] Text desc;
    [PopupField(Banner + "/BG/Text")] Text countdown;
    [PopupField(Banner + "/BannerDaily")] SceneObject dayBanner;
    [PopupField(Banner + "/BannerWeek")] SceneObject weekBanner;
    [PopupField(Banner + "/TopTab/tabs")] SkelnTabGroup tabs;

    [PopupField("Root/Week")] SceneObject secondColumn;
    [PopupField("Root/Week/ScrollView")] SkelnLoopListView secondList;
    [PopupField("Root/Week/Clock/Text")] Text secondCountdown;

    AllianceShelves shelves = null!, secondShelves = null!;

    public bool IsShown => shopBanner.Active;

    /// <summary>The columns that are visible.</summary>
    IEnumerable<AllianceShelves> Shown
    {
        get
        {
            if (IsShown) yield return shelves;
            if (secondColumn.Active) yield return secondShelves;
        }
    }

    public override void OnShow()
    {
        SetVisible(true);
        SwitchTo(UnionShopType.Day);
    }

    public void Hide() => SetVisible(false);

    /// <inheritdoc cref="UIAllianceShop.FlushPanel"/>
    public void FlushPanel()
    {
        if (Shown.Any()) PopupManager.I.ClosePopup<UIBuyItemPop>();
        foreach (var column in Shown) column.Refresh();
    }

    /// <summary>Called when the alliance may have researched the technology of a shelf.</summary>
    public void OnRefreshTech()
    {
        foreach (var column in Shown) column.Refresh();
    }

    public void OnSecond()
    {
        foreach (var column in Shown) column.OnSecond();
    }

    /// <summary>Shows the weekly goods in a second column beside the daily ones if the page is wide enough.</summary>
    public void ArrangeColumns()
    {
        secondColumn.Active = IsShown && Columns.IsBroad(rootObj);
        ShowTitle();
        if (!secondColumn.Active) return;

        SwitchTo(UnionShopType.Day);
        secondShelves.Show(UnionShopType.Week);
    }

    protected override void OnInit()
    {
        shelves = new(loopListView, countdown);
        secondShelves = new(secondList, secondCountdown);
        foreach (var (index, tab) in tabs.SceneObject.Children.Index())
            tab.Get<SkelnTab>().AddTabClickEvent(() => ShowTab((UnionShopType)(index + 1)));

        dayBanner.OnSwipe(TurnBanner, minDistance: 1);
        weekBanner.OnSwipe(TurnBanner, minDistance: 1);
    }

    /// <summary>Swipes between the daily and the weekly banner, unless the weekly goods have their own column.</summary>
    bool TurnBanner(int step)
    {
        bool isDay = dayBanner.Active;
        bool isThereMore = isDay ? step > 0 && !Columns.IsBroad(rootObj) : step < 0;
        if (isThereMore) SwitchTo(isDay ? UnionShopType.Week : UnionShopType.Day);
        return isThereMore;
    }

    void SwitchTo(UnionShopType tab)
    {
        tabs.TurnTabOn(tabs.SceneObject.Children[(int)tab - 1].Get<SkelnTab>());
        ShowTab(tab);
    }

    void SetVisible(bool isVisible)
    {
        shopBanner.Active = isVisible;
        loopListView.SceneObject.Active = isVisible;
    }

    void ShowTab(UnionShopType tab)
    {
        dayBanner.Active = tab == UnionShopType.Day;
        weekBanner.Active = tab == UnionShopType.Week;
        ShowTitle();
        desc.Value = $"<color=#734B21>{LocalizationMgr.Get("Union_Store_Subtitle")}</color>";
        shelves.Show(tab);
    }

    void ShowTitle()
    {
        string ofOnePeriod = dayBanner.Active ? "Alliance_Store_Daily_Title" : "Alliance_Store_Weekly_Title";
        title.Value = LocalizationMgr.Get(secondColumn.Active ? "Union_Store_Title" : ofOnePeriod);
    }
}
