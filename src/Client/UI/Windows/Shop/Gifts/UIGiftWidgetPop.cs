namespace UI;

/// <summary>A page of the gift centre that lists the packs of one kind, and sells them.</summary>
public abstract class UIGiftWidgetPop(SceneObject root) : UIWidgetBase(root)
{
    readonly List<UIGiftItem> uiGiftList = [];

    float timeElapse;

    protected abstract GiftTypeEnum Type { get; }

    /// <summary>Holds the packs; its first child is the pattern for all.</summary>
    protected abstract SceneObject List { get; }

    /// <summary>False where a pack that can't be bought any more goes.</summary>
    protected virtual bool ShowsSoldOut => true;

    /// <summary>The packs of the page. What costs nothing has a button of its own.</summary>
    protected List<GiftItemData> Gifts =>
        GiftGameData.I.GetPeriodGiftDats(Type).FindAll(gift => gift.GetProductId() > 0 && (ShowsSoldOut || !gift.IsSoldOut));

    protected bool IsEmpty => uiGiftList is [];

    public override bool SetData()
    {
        var gifts = Gifts;
        Show(gifts);
        return gifts is not [];
    }

    public override void OnUpdate(float deltaTime)
    {
        timeElapse += deltaTime;
        if (timeElapse < 1) return;

        timeElapse = 0;
        updateTime();
    }

    protected virtual void Show(List<GiftItemData> gifts) => Show([(List, gifts)]);

    protected void Show(IEnumerable<(SceneObject List, List<GiftItemData> Gifts)> groups)
    {
        uiGiftList.Clear();
        foreach (var (list, gifts) in groups)
            UIHelper.FillList(list, gifts, (node, gift) => FillItem(node.Get<UIGiftItem>(), gift));
        updateTime();
    }

    protected virtual void FillItem(UIGiftItem item, GiftItemData gift)
    {
        item.Init(gift, Buy);
        uiGiftList.Add(item);
    }

    /// <summary>Runs once a second.</summary>
    protected virtual void updateTime()
    {
        foreach (var item in uiGiftList)
        {
            if (item.mData is { } gift)
                item.TextTime.Alive?.Value = UIHelper.GetFormatTime(gift.GetInvalidTime() - GameTime.Time);
        }
    }

    protected void Buy(GiftItemData gift) => GiftMgr.I.Buy(gift, isBought =>
    {
        if (isBought) OnBought(gift);
    });

    protected virtual void OnBought(GiftItemData gift) { }
}

/// <summary>A page with a tab for each group of its packs. A broad one shows all groups side by side instead.</summary>
public abstract class UIGiftTabWidgetPop(SceneObject root) : UIGiftWidgetPop(root)
{
    List<UITabData> tabDataList = [];

    protected int mTabIndex;

    /// <summary>The row of <see cref="CR8Common"/> that names the tabs. The id of a tab is the group of its packs.</summary>
    protected abstract int TabRow { get; }

    protected abstract SceneObject TabStrip { get; }

    protected UITabData? Tab => tabDataList.ElementAtOrDefault(mTabIndex);

    protected string TimeLeft => TimeLeftOf(Tab);

    /// <summary>A column for each group, where a broad page has room for them and the template has a pattern.</summary>
    SceneObject? GroupColumns => Columns.IsBroad(rootObj) ? rootObj.FindChild("All") : null;

    public override bool SetData()
    {
        var offered = GiftGameData.I.GetPeriodGiftDats(Type).Select(gift => gift.Group).ToHashSet();
        tabDataList = ShopMgr.I.ParseTabInfo(TabRow).FindAll(tab => offered.Contains(tab.id));
        UIHelper.FillList(TabStrip, tabDataList.Count, (node, index) =>
        {
            var tab = node.Get<SkelnTab>();
            string name = LocalizationMgr.Get(tabDataList[index].name);
            tab.UpdateTabText(name, name);
            foreach (string look in (string[])["On", "Off"])
                UIHelper.SetImage(node.Get<Image>($"{look}/Icon"), tabDataList[index].icon);
            tab.SetTabClickEvent(() => Select(index));
        });
        Select(Math.Clamp(mTabIndex, 0, Math.Max(0, tabDataList.Count - 1)));
        return tabDataList is not [];
    }

    /// <summary>Shows the next tab, or with -1 the one before. False when there is none.</summary>
    public bool Turn(int step)
    {
        if (tabDataList.ElementAtOrDefault(mTabIndex + step) == null) return false;

        Select(mTabIndex + step);
        return true;
    }

    protected virtual void Select(int index)
    {
        mTabIndex = index;
        foreach (var (place, tab) in TabStrip.Children.Index()) tab.Get<SkelnTab>().On = place == index;
        bool isBroad = Columns.IsBroad(rootObj);
        rootObj.FindChild("All")?.Active = isBroad;
        if (isBroad) ShowAll();
        else if (Tab is { } shown) Show(PacksOf(shown));
    }

    protected UITabData? TabOf(GiftItemData gift) => tabDataList.Find(tab => tab.id == gift.Group);

    /// <summary>A tab may have words of its own for how many are left.</summary>
    protected override void FillItem(UIGiftItem item, GiftItemData gift)
    {
        base.FillItem(item, gift);
        if (gift.GetBuyLimit() > 0 && TabOf(gift) is { info: not "" } tab)
            item.TextInfo.Alive?.Value = LocalizationMgr.Format(tab.info, gift.GetBuyLimit() - gift.GetBuyCount());
    }

    protected virtual void ShowAll()
    {
        if (GroupColumns.Alive is not { } columns)
        {
            Show([.. tabDataList.SelectMany(PacksOf)]);
            return;
        }

        UIHelper.FillList(columns, tabDataList, (column, tab) => column.Get<Text>("Title").Value = LocalizationMgr.Get(tab.name) ?? "");
        Show(tabDataList.Zip(columns.Children, (tab, column) => (column.Get<ScrollArea>("List").Content.SceneObject, PacksOf(tab))));
    }

    protected override void updateTime()
    {
        base.updateTime();
        if (rootObj.FindChild("SoldOut") is { } soldOut)
        {
            soldOut.Active = IsEmpty;
            soldOut.Get<Text>("Time").Value = TimeLeft;
        }
        if (GroupColumns.Alive is not { } columns) return;

        foreach (var (tab, column) in tabDataList.Zip(columns.Children))
        {
            bool isSoldOut = PacksOf(tab) is [];
            column.Child("SoldOut").Active = isSoldOut;
            column.Child("Clock").Active = !isSoldOut;
            column.Get<Text>("Clock/Text").Value = column.Get<Text>("SoldOut/Time").Value = TimeLeftOf(tab);
        }
    }

    List<GiftItemData> PacksOf(UITabData tab) => Gifts.FindAll(gift => gift.Group == tab.id);

    /// <summary>Until the tab has new packs, also while all are sold out.</summary>
    string TimeLeftOf(UITabData? tab) => GiftGameData.I.GetPeriodGiftDats(Type).Find(gift => gift.Group == tab?.id) is { } any
        ? UIHelper.GetFormatTime(any.GetInvalidTime() - GameTime.Time)
        : "";
}
