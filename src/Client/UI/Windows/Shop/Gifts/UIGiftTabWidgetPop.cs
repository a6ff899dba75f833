namespace UI;

/// <summary>A page with a tab for each group of packs. A wide page shows all groups at once instead.</summary>
public abstract class UIGiftTabWidgetPop(SceneObject root) : UIGiftWidgetPop(root)
{
    List<UITabData> tabDataList = [];

    protected int mTabIndex;

    /// <summary>Id of the <see cref="CR8Common"/> row with the names of the tabs. A tab's id is the group of its packs.</summary>
    protected abstract int TabRow { get; }

    protected abstract SceneObject TabStrip { get; }

    protected UITabData? Tab => tabDataList.ElementAtOrDefault(mTabIndex);

    protected string TimeLeft => TimeLeftOf(Tab);

    /// <summary>Node with a column for each group, if the page is wide and the template has one.</summary>
    SceneObject? GroupColumns => Columns.IsBroad(rootObj) ? rootObj.FindChild("All") : null;

    public override bool SetData()
    {
        var offered = GiftGameData.I.GetPeriodGiftDats(Type).Select(gift => gift.Group).ToHashSet();
        tabDataList = ShopMgr.I.ParseTabInfo(TabRow).FindAll(tab => offered.Contains(tab.id));
        UIHelper.FillList(TabStrip, tabDataList.Count, FillTab);
        Select(Math.Clamp(mTabIndex, 0, Math.Max(0, tabDataList.Count - 1)));
        return tabDataList is not [];
    }

    void FillTab(SceneObject node, int index)
    {
        var tab = node.Get<SkelnTab>();
        string name = LocalizationMgr.Get(tabDataList[index].name);
        tab.UpdateTabText(name, name);
        tab.SetTabClickEvent(() => Select(index));
        UIHelper.SetImage(node.Get<Image>("On/Icon"), tabDataList[index].icon);
        UIHelper.SetImage(node.Get<Image>("Off/Icon"), tabDataList[index].icon);
    }

    /// <summary>Switches to the next tab, or with -1 to the previous one. Returns false if there is none.</summary>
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
        if (isBroad)
            ShowAll();
        else if (Tab is { } shown)
            Show(PacksOf(shown));
    }

    protected UITabData? TabOf(GiftItemData gift) => tabDataList.Find(tab => tab.id == gift.Group);

    protected override void FillItem(UIGiftItem item, GiftItemData gift)
    {
        base.FillItem(item, gift);

        // A tab may have its own text for the number of purchases left.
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
        Show(tabDataList.Zip(columns.Children, (tab, column) => (ListIn(column), PacksOf(tab))));

        static SceneObject ListIn(SceneObject column) => column.Get<ScrollArea>("List").Content.SceneObject;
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

        foreach (var (tab, column) in tabDataList.Zip(columns.Children)) ShowTime(column, tab);
    }

    void ShowTime(SceneObject column, UITabData tab)
    {
        bool isSoldOut = PacksOf(tab) is [];
        column.Child("SoldOut").Active = isSoldOut;
        column.Child("Clock").Active = !isSoldOut;

        string left = TimeLeftOf(tab);
        column.Get<Text>("SoldOut/Time").Value = left;
        column.Get<Text>("Clock/Text").Value = left;
    }

    List<GiftItemData> PacksOf(UITabData tab) => Gifts.FindAll(gift => gift.Group == tab.id);

    /// <summary>Time until the tab's offers end or are renewed, even if all are sold out. Empty if there are none.</summary>
    string TimeLeftOf(UITabData? tab)
    {
        var any = GiftGameData.I.GetPeriodGiftDats(Type).Find(gift => gift.Group == tab?.id);
        return any == null ? "" : UIHelper.GetFormatTime(any.GetInvalidTime() - GameTime.Time);
    }
}
