namespace UI;

public sealed class UIUseItemCommonData : UIData
{
    /// <summary>Label of the items to list, from <see cref="ConfigItemUseLabel"/>.</summary>
    public string itemLabel = "";

    /// <summary>If set, lists the items for this resource instead.</summary>
    public int theRssId;

    /// <summary>The required resources and their total amounts. If there are several, each has its own tab.</summary>
    public List<CValTypId_isi> rssList = [];

    /// <summary>Optional filter for the items.</summary>
    public Predicate<ItemData>? filterFunc;

    /// <summary>Returns how many of an item to use at once. If null, this depends on the missing amount.</summary>
    public Func<ItemData, int>? calUseCountFunc;

    public bool showProgress = true;

    /// <summary>
    /// Returns the current amount, the maximum and the icon of what the items refill, if the window can't determine this itself.
    /// </summary>
    public Func<(long Current, long Most, int Icon)>? gauge;
}

/// <summary>
/// Lists items that refill something, either to use, or to buy and use immediately. After one has been used, offers to use as many as are
/// still needed.
/// </summary>
public sealed class UIUseItemCommon : UIBase
{
    const int Tabs = 4;
    const int NoItem = 0;

    /// <summary>How many of an item are offered at most if the missing amount is unknown.</summary>
    const int MaxAtOnce = 50;

    static readonly Dictionary<int, string> rssToLabelMap = new()
    {
        [ConfigID.RSS_Food] = ConfigItemUseLabel.RssFood,
        [ConfigID.RSS_Iron] = ConfigItemUseLabel.RssIron,
        [ConfigID.RSS_URANIUM] = ConfigItemUseLabel.RssUranium,
        [ConfigID.RSS_X] = ConfigItemUseLabel.RssX,
    };

    [PopupField("CentreOther/Animation/Cont1")] SceneObject plainPage;
    [PopupField("CentreOther/Animation/Cont2")] SceneObject barPage;
    [PopupField("CentreOther/Animation/Cont2/ProgressBar/FillRect")] Image fill;
    [PopupField("CentreOther/Animation/Cont2/ProgressBar/BarText")] Text barText;
    [PopupField("CentreOther/Animation/Cont2/ProgressBar/ItemIcon")] Image barIcon;
    [PopupField("CentreOther/Animation/Tabs")] SceneObject tabs;
    [PopupField("Mask")] SceneObject mask;
    [PopupField("BtnNum")] SceneObject several;
    [PopupField("BtnNum/Animation/BtnGreen/BtnTxt")] Text severalText;

    List<ItemData> itemList = [];
    string currentItemLabel = "";
    Gauge? gauge;

    /// <summary>The item of which the player has just used one; <see cref="NoItem"/> if there is none.</summary>
    int usedItem = NoItem;

    public override string assetPath => "Item/Ui6012ItemUseMain";

    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    UIUseItemCommonData Request => (UIUseItemCommonData)InitData!;

    public override void Refresh()
    {
        itemList = FindItems();
        gauge = FindGauge();
        plainPage.Active = gauge == null;
        barPage.Active = gauge != null;
        if (gauge is { } shown) ShowGauge(shown);

        var page = gauge == null ? plainPage : barPage;
        page.Get<ScrollViewPro>("ScrollRoot/ViewList").SetRows(itemList.Count, FillRow, resetPos: false);
        page.Child("Tip").Active = itemList is [];
    }

    protected override void OnLoad() => mask.OnClick(HideOffer);

    protected override void OnShown()
    {
        int[] needs = [.. Request.rssList.Select(need => need.Id).Where(rssToLabelMap.ContainsKey).Take(Tabs)];
        int resource = needs is [var first, ..] ? first : Request.theRssId;
        currentItemLabel = rssToLabelMap.GetValueOrDefault(resource, Request.itemLabel);
        ShowTabs(needs);
        HideOffer();
        EventMgr.RegisterEvent(TEventType.RefreshAssetAck, Refresh, this);
        Refresh();
    }

    void ShowTabs(int[] needs)
    {
        tabs.Active = needs.Length > 1;
        foreach (var (place, node) in tabs.Children.Index())
        {
            node.Active = place < needs.Length;
            if (!node.Active) continue;

            UIHelper.SetImage(node.Get<Image>("Icon"), PictureOf(needs[place]));
            var tab = node.Get<SkelnTab>();
            tab.On = place == 0;
            tab.SetTabClickEvent(() => SwitchTo(needs[place]));
        }
    }

    void SwitchTo(int resource)
    {
        currentItemLabel = rssToLabelMap[resource];
        HideOffer();
        Refresh();
    }

    static int PictureOf(int resource) => CH<CRss>.I(resource)?.DisplayKey ?? 0;

    /// <summary>Returns the player's own items first, then those from the item store.</summary>
    List<ItemData> FindItems()
    {
        var owned = PlayerAssetsMgr.I.GetItemListByUseLabels(currentItemLabel).FindAll(MatchesFilter);
        ItemData.SortItemDataList(owned);

        var others = PlayerAssetsCfgHelper.GetListByDisplayLabels(currentItemLabel)
            .Where(row => !IsOwned(row.Id) && PlayerAssetsCfgHelper.GetItemStoreConfigByItemID(row.Id) != null)
            .Select(row => new ItemData(row.Id, 0))
            .Where(MatchesFilter)
            .ToList();
        ItemData.SortItemDataList(others);
        return [.. owned, .. others];

        bool MatchesFilter(ItemData item) => Request.filterFunc?.Invoke(item) != false;
        bool IsOwned(int id) => owned.Exists(item => item.ConfigID == id);
    }

    /// <summary>Returns what the items refill; null if no bar is shown for it.</summary>
    Gauge? FindGauge()
    {
        if (!Request.showProgress) return null;

        var assets = PlayerAssetsMgr.I;
        switch (currentItemLabel)
        {
            case ConfigItemUseLabel.AssetStamina:
                assets.GetShowStamina(out long stamina, out long fullStamina);
                return new(stamina, fullStamina, ConfigID.Stamina_Player);

            case ConfigItemUseLabel.AssetAction:
                assets.GetShowAction(out long action, out long fullAction);
                return new(action, fullAction, ConfigID.Player_Action);

            case ConfigItemUseLabel.AssetEnergy:
                assets.GetShowItem(ConfigID.Player_Energy, out long energy, out long fullEnergy);
                return new(energy, fullEnergy, ConfigID.Player_Energy);
        }

        if (Request.rssList.Find(each => rssToLabelMap.GetValueOrDefault(each.Id) == currentItemLabel) is { } need)
            return new(assets.GetRssCountByID(need.Id), need.Val, PictureOf(need.Id));

        return Request.gauge?.Invoke() is var (current, max, icon) ? new(current, max, icon) : null;
    }

    void ShowGauge(Gauge shown)
    {
        UIHelper.SetImage(barIcon, shown.Icon);
        fill.Fill = shown.Max > 0 ? (float)shown.Current / shown.Max : 0;
        barText.Value = $"{shown.Current:N0}/{shown.Max:N0}";
    }

    void FillRow(SceneObject row, int index)
    {
        var item = itemList[index];
        bool isOwned = item.Count > 0;
        row.Get<Text>("Title1").Value = item.GetShowName();
        row.Get<Text>("Info").Value = item.GetShowDesc();
        row.Get<Text>("Num").Value = isOwned ? LocalizationMgr.Format("MENU_have_amount", item.Count.ToString("N0")) : "";
        UIHelper.SetImage(row.Get<Image>("Item/ItemIcon"), item.Cfg?.StandardIcon ?? "");

        row.Child("BtnGreen").Active = isOwned;
        row.Child("BtnGreen").OnClick(() => Use(index, 1));
        row.Child("BtnYellow").Active = !isOwned;
        row.Child("BtnYellow").OnClick(() => Use(index, 1));
        if (!isOwned) ShowPrice(row.Child("BtnYellow/BtnBottom"), item);
        if (item.ConfigID == usedItem) OfferSeveral(row, index);
    }

    static void ShowPrice(SceneObject label, ItemData item)
    {
        var price = item.GetPriceInfo(1);
        var amount = label.Get<Text>("Num");
        amount.Value = $"{price.val}";
        ShortageColor.Show(amount, PlayerAssetsMgr.I.GetAssetCountByTypID(price.typ, price.id) < price.val);
        UIHelper.SetImage(label.Get<Image>("icon"), PlayerAssetsCfgHelper.GetItemDisplayKey(price.typ, price.id));
    }

    void Use(int index, int count)
    {
        var item = itemList[index];
        usedItem = count == 1 ? item.ConfigID : NoItem;
        if (item.Count > 0)
            PlayerAssetsMgr.I.UseRssItem(new ItemData(item.ConfigID, count));
        else if (PlayerAssetsCfgHelper.GetItemStoreConfigByItemID(item.ConfigID) is { } offer)
            PlayerAssetsMgr.I.ItemStoreBuyUse(offer.Id, count, new UseItem { CfgID = item.ConfigID, count = count });
    }

    /// <summary>Offers to use as many more of the last item as are still needed.</summary>
    void OfferSeveral(SceneObject row, int index)
    {
        int count = CountToFill(itemList[index]);
        bool isOffered = count > 1;
        mask.Active = isOffered;
        several.Active = isOffered;
        if (!isOffered) return;

        several.Transform.Position = row.Child("BtnNumDummy").Transform.Position;
        severalText.Value = $"X{count:N0}";
        several.Child("Animation/BtnGreen").OnClick(() =>
        {
            HideOffer();
            Use(index, count);
        });
    }

    int CountToFill(ItemData item)
    {
        long count = Request.calUseCountFunc?.Invoke(item) ?? CountForGauge(item);
        if (item.Count > 0) count = Math.Min(count, item.Count);
        return (int)Math.Min(count, Math.Max(1, item.Cfg?.MaxUse ?? 1));
    }

    long CountForGauge(ItemData item)
    {
        long each = item.GetEffectValue(0);
        if (each <= 0 || gauge is not var (current, max, _)) return MaxAtOnce;

        // Some of the items add energy, others shorten the time until it recovers.
        bool savesTime = currentItemLabel == ConfigItemUseLabel.AssetEnergy && item.GetEffectType(0) == "speedup";
        long missing = Math.Max(0, savesTime ? LEnergyGauge.I.RecoverRemainTime : max - current);
        return (missing + each - 1) / each;
    }

    void HideOffer()
    {
        usedItem = NoItem;
        several.Active = false;
        mask.Active = false;
    }

    /// <summary>Current amount, maximum and icon of what the items refill.</summary>
    readonly record struct Gauge(long Current, long Max, int Icon);
}
