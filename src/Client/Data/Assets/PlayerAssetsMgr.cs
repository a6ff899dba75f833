namespace Logic;

/// <summary>
/// The player's currencies, items and other counted assets, by type and id. Amounts only change with notices from the server. Unknown
/// assets count as 0.
/// </summary>
public sealed partial class PlayerAssetsMgr : SessionIns<PlayerAssetsMgr>
{
    const string EraItemClass = "item_era";

    // Each event receives the list of changed assets.
    static readonly Dictionary<string, Action<List<Asset>>> assetRefreshEvent = new()
    {
        [AssetType.Rss] = changed => EventMgr.FireEvent(TEventType.RefreshRssAck, changed),
        [AssetType.Vm] = changed => EventMgr.FireEvent(TEventType.RefreshVMAck, changed),
        [AssetType.Item] = changed => EventMgr.FireEvent(TEventType.RefreshItemAck, changed),
        [AssetType.Xp] = changed => EventMgr.FireEvent(TEventType.RefreshXpAck, changed),
        [AssetType.Recover] = changed => EventMgr.FireEvent(TEventType.RefreshRecoverAck, changed),
        [AssetType.Soldier] = changed => EventMgr.FireEvent(TEventType.RefreshSoldierAck, changed),
        [ConfigItemClass.city_skin] = changed => EventMgr.FireEvent(TEventType.RefreshItemAck, changed),
    };

    readonly Dictionary<string, OrderedDictionary<int, Asset>> assetMap = [];
    readonly Dictionary<int, ItemData> itemMap = [];
    (bool Increased, long Before) goldChange, diamondChange;

    static int CurrentEra => TaskGameData.I.EraTaskData?.curID ?? 0;

    public void Init()
    {
        Clear();
        MessageMgr.RegisterMsg<AssetNtf>(this, OnAssets);
        MessageMgr.RegisterMsg<UseItemAck>(this, OnItemUsed);
        MessageMgr.RegisterMsg<RewardGainedNtf>(this, OnRewardGained);
        MessageMgr.RegisterMsg<TreasureBoxInfoNtf>(this, OnTreasureBoxes);
        MessageMgr.RegisterMsg<NestGuardDailyTreauseTimesNtf>(this, OnNestGuardTimes);
        MessageMgr.RegisterMsg<NpcLocationNtf>(this, OnEnemySummoned, silentRefusal: true);
        MessageMgr.RegisterMsg<ItemMergeAck>(this, OnMerged);
        this.Forward<ItemStoreBuyUseAck>(TEventType.ItemStoreBuyUseAck);
        this.Forward<DropAssetNtf>(TEventType.DropAsset);
    }

    /// <summary>
    /// In order of arrival, including assets with an amount of 0. For regenerating assets, use <see cref="GetRestore"/> instead.
    /// </summary>
    public IReadOnlyList<Asset> GetAssetListByTyp(string type) =>
        type != AssetType.Recover && assetMap.TryGetValue(type, out var assets) ? assets.Values : [];

    /// <summary>Always 0 for regenerating assets.</summary>
    public long GetAssetCountByTypID(string typ, int id) => typ == AssetType.Recover ? 0 : Find(typ, id)?.val ?? 0;

    public long GetVMCount(int Id) => GetAssetCountByTypID(AssetType.Vm, Id);

    public bool HasDiamonds(double price) => GetVMCount(ConfigID.VM_Diamond) >= price;

    /// <summary>The amount as formatted by the counters, such as "1.5K".</summary>
    public string GetShortVMCount(int id) => UIStringUtils.ExchangeValue(GetVMCount(id));

    public long GetRssCountByID(int id) => GetAssetCountByTypID(AssetType.Rss, id);

    public Asset GetRssDataByID(int id) => Find(AssetType.Rss, id) ?? new Asset { ID = id };

    /// <param name="maxXp">Experience needed for the next level; 0 at the last one.</param>
    public void GetXp(out long xp, out long maxXp)
    {
        xp = GetAssetListByTyp(AssetType.Xp).FirstOrDefault()?.val ?? 0;
        maxXp = LPlayer.I.GetNextLevelConfig()?.PlayerExp ?? 0;
    }

    /// <summary>Null if the player has none of the item. An era item that isn't in the bag has the current era as its count.</summary>
    public ItemData? GetItemByID(int id) => itemMap.GetValueOrDefault(id) ?? (IsEraItem(id) ? new ItemData(id, CurrentEra) : null);

    public long GetItemCountByID(int id) => GetItemByID(id)?.Count ?? 0;

    /// <summary>In display order.</summary>
    public List<ItemData> GetItemListByClass(string cls) => Sorted(FindItems(row => row.Class == cls));

    /// <summary>The player's items that contain the given asset, possibly among others, in display order.</summary>
    public List<ItemData> GetItemsGranting(string typ, int id) => Sorted(
        FindItems(row => row.CategoryParam?.Effect.Exists(effect => effect.Typ == typ && effect.Id == id) == true));

    public List<ItemData> GetItemListByDisplayLabels(string displayLabel) => FindItems(row => row.DisplayLabels.Contains(displayLabel));

    public List<ItemData> GetItemListByUseLabels(string useLabel) => FindItems(row => row.UseLabels.Contains(useLabel));

    public List<ItemData> GetItemsByQuestClass(int questClass) => FindItems(row => row.QuestClass == questClass);

    public List<ItemData> GetItemsByQuestClassSet(ICollection<int> questClassSet) =>
        FindItems(row => questClassSet.Contains(row.QuestClass));

    public static void SortItemDataListByCount(List<ItemData> items) => items.Sort((a, b) => a.Count.CompareTo(b.Count));

    public void ClearAllItemIsNewFlag()
    {
        foreach (var item in itemMap.Values) item.IsNew = false;
    }

    /// <summary>Whether the last notice about gold increased the player's amount.</summary>
    /// <param name="count">The amount before that notice. The first notice doesn't count as a change.</param>
    public bool GetRssGoldAddInfo(out long count)
    {
        count = goldChange.Before;
        return goldChange.Increased;
    }

    /// <summary>The same as <see cref="GetRssGoldAddInfo"/>, but for diamonds.</summary>
    public bool GetRssDiamondAddInfo(out long count)
    {
        count = diamondChange.Before;
        return diamondChange.Increased;
    }

    Asset? Find(string typ, int id) => assetMap.TryGetValue(typ, out var assets) && assets.TryGetValue(id, out var asset) ? asset : null;

    List<ItemData> FindItems(Func<CItem, bool> fits) => [.. itemMap.Values.Where(item => item.Cfg != null && fits(item.Cfg))];

    static List<ItemData> Sorted(List<ItemData> items)
    {
        ItemData.SortItemDataList(items);
        return items;
    }

    static bool IsEraItem(int id) => CH<CItem>.I(id)?.Class == EraItemClass;

    void Clear()
    {
        assetMap.Clear();
        itemMap.Clear();
        PendingUse = null;
    }

    void OnAssets(AssetNtf notice)
    {
        foreach (var asset in notice.assets) Store(asset);

        foreach (string typ in notice.assets.Select(asset => asset.typ).Distinct())
        {
            if (assetRefreshEvent.TryGetValue(typ, out var announce))
                announce(notice.assets);
        }

        EventMgr.FireEvent(TEventType.RefreshAssetAck, notice.assets);
        ShopBagMgr.I.SyncRedInfo();
    }

    void Store(Asset asset)
    {
        long before = Find(asset.typ, asset.ID)?.val ?? asset.val;
        if (asset.ID == ConfigID.VM_Gold) goldChange = (asset.val > before, before);
        if (asset.ID == ConfigID.VM_Diamond) diamondChange = (asset.val > before, before);

        assetMap.GetOrAdd(asset.typ)[asset.ID] = asset;
        if (asset.typ == AssetType.Item) SetItemCount(asset.ID, asset.val);
    }

    void SetItemCount(int id, long count)
    {
        if (count == 0)
        {
            itemMap.Remove(id);
        }
        else if (itemMap.TryGetValue(id, out var item))
        {
            item.Count = count;
        }
        else if (count > 0)
        {
            Unknown.RowOrReport<CItem>(id);
            itemMap[id] = new ItemData(id, count, isNew: true);
        }
    }
}
