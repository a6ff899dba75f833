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

/// <summary>The alliance's shelves of a day or a week, and the time until they are filled anew.</summary>
public sealed class AllianceShelves(SkelnLoopListView list, Text countdown)
{
    const int GoodsInRow = 4;
    const int HeadHeight = 80, RowHeight = 360;

    /// <summary>In milliseconds, between two questions for new goods: one may be lost with the connection.</summary>
    const long Patience = 5_000;

    UnionShopType period = UnionShopType.Day;
    long nextQuestion;

    static AllianceShopGameData Shop => AllianceShopGameData.I;

    long End => period == UnionShopType.Day ? Shop.allianceShopDaliyEndTime : Shop.allianceWeekEndTime;

    public void Show(UnionShopType chosen)
    {
        period = chosen;
        Fill(fromStart: true);
        ShowTimeLeft();
    }

    /// <summary>Called when the goods have changed.</summary>
    public void Refresh()
    {
        PopupManager.I.ClosePopup<UIBuyItemPop>();
        Fill(fromStart: false);
    }

    public void ShowTimeLeft()
    {
        if (End == 0) return;

        long left = End - GameTime.Time;
        countdown.Value =
            LocalizationMgr.Format("Union_Store_Countdown_Text", UIHelper.GetFormatTime(left, useDay: period != UnionShopType.Day));
        if (left > 0 || GameTime.Time < nextQuestion) return;

        nextQuestion = GameTime.Time + Patience;
        AllianceShopMgr.I.OpenAllianceShop();
    }

    public void Fill(bool fromStart)
    {
        List<AllianceShopData> shelves = [.. (Shop.allianceShopShowData.GetValueOrDefault(period) ?? []).OrderBy(shelf => shelf.storage)];
        list.SetRows(shelves, FillShelf, fromStart);
    }

    static void FillShelf(SceneObject row, AllianceShopData shelf)
    {
        string missing = WhatIsMissing(shelf);
        row.Get<Text>("Title/Title").Value = shelf.storageDesc;
        row.Get<Image>("Items").Enabled = !shelf.isUnLock;
        var condition = row.Get<Text>("Items/UnopenText");
        condition.SceneObject.Active = !shelf.isUnLock;
        condition.Value = missing;

        AllianceShopItemData[] goods = [.. shelf.shopDataList];
        SetHeight(row, goods.Length);
        UIHelper.FillList(row.Child("Items/Grid"), goods, (cell, thing) => new AllianceShopItemWidget(cell).SetData(thing, missing));
    }

    static void SetHeight(SceneObject row, int goods)
    {
        int goodsRows = (goods + GoodsInRow - 1) / GoodsInRow;
        float height = HeadHeight + RowHeight * goodsRows;
        foreach (var rect in (RectTransform[])[row.Child("Items").RectTransform, row.RectTransform])
            rect.Size = rect.Size with { Y = height };
    }

    /// <summary>The technology that opens the shelf; empty once the alliance has it.</summary>
    static string WhatIsMissing(AllianceShopData shelf)
    {
        if (shelf.isUnLock || CH<CUnionTech>.I(shelf.Cfg.Condition) is not { } tech) return "";

        string techAndLevel = LocalizationMgr.Format("Union_Tech_Condition_Text", LocalizationMgr.Get(tech.Name), tech.Level);
        return LocalizationMgr.Format("Union_Store_Condition_Text", techAndLevel);
    }
}

/// <summary>Goods on a shelf of the alliance's shop.</summary>
public sealed class AllianceShopItemWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Count/Text")] Text count;
    [PopupField("Quality")] Image qualityImg;
    [PopupField("Icon")] Image iconImg;
    [PopupField("HighLight")] SceneObject hihtLightImg;
    [PopupField("Black")] Image activeBlackImg;
    [PopupField("Price")] PricecTextWidget fullPrice;
    [PopupField("DiscountPrice")] PricecTextWidget discount;
    [PopupField("Tip")] SceneObject tip;
    [PopupField("Tip/Text")] Text percent;
    [PopupField("Time/Text")] Text longName;
    [PopupField("Time/Text1")] Text shortName;

    /// <param name="missing">Why they can't be bought yet, or empty.</param>
    public void SetData(AllianceShopItemData goods, string missing)
    {
        count.Value = goods.GetShowCount();
        UIHelper.SetImage(qualityImg, $"{UIHelper.GetBagQuelity(goods.quality)}", "Quality");
        UIHelper.SetImage(iconImg, goods.icon, "NewItem");
        activeBlackImg.Enabled = goods.curCount < 1 || missing != "";
        rootObj.OnClick(() => Buy(goods, missing));

        // The tag with the discount leaves less room for the name.
        bool isDiscounted = goods.itemType == UnionShopItemType.Percent;
        longName.Value = isDiscounted ? "" : goods.itemData.Name;
        shortName.Value = isDiscounted ? goods.itemData.Name : "";
        ShowPrice(goods, isDiscounted);
    }

    void ShowPrice(AllianceShopItemData goods, bool isDiscounted)
    {
        fullPrice.SetRootVisible(!isDiscounted);
        fullPrice.SetData(goods.GetItemVm(), checkMoney: true);

        discount.SetRootVisible(isDiscounted);
        discount.SetData(goods.GetItemVm(), checkMoney: true, goods.GetOriginVm());
        hihtLightImg.Active = isDiscounted;
        tip.Active = isDiscounted;
        percent.Value = goods.GetPercentShow(needPercent: true);
    }

    static void Buy(AllianceShopItemData goods, string missing)
    {
        if (missing != "")
            FloatTips.FloatMsg(missing);
        else if (goods.curCount < 1)
            FloatTips.FloatKey("Union_Store_Soldout_Tips");
        else
            SubShopMgr.I.Offer(ShopType.SHOP_UNION, goods.shopItemId, CH<CItem>.I(goods.Cfg.Good), goods.GetItemVm(), goods.curCount);
    }
}
