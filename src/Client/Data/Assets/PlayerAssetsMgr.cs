using Cfg;
using Game.Data;

namespace Logic;

/// <summary>All that the player holds as a count, by kind and id. Only the server's notices change an amount; what is unknown reads as 0.</summary>
public sealed partial class PlayerAssetsMgr : SessionIns<PlayerAssetsMgr>
{
    const string EraItemClass = "item_era";

    // All of them carry what has changed.
    static readonly Dictionary<string, Action<List<Asset>>> m_AssetRefreshEvent = new()
    {
        [AssetType.Rss] = changed => EventMgr.FireEvent(TEventType.RefreshRssAck, changed),
        [AssetType.Vm] = changed => EventMgr.FireEvent(TEventType.RefreshVMAck, changed),
        [AssetType.Item] = changed => EventMgr.FireEvent(TEventType.RefreshItemAck, changed),
        [AssetType.Xp] = changed => EventMgr.FireEvent(TEventType.RefreshXpAck, changed),
        [AssetType.Recover] = changed => EventMgr.FireEvent(TEventType.RefreshRecoverAck, changed),
        [AssetType.Soldier] = changed => EventMgr.FireEvent(TEventType.RefreshSoldierAck, changed),
        [ConfigItemClass.city_skin] = changed => EventMgr.FireEvent(TEventType.RefreshItemAck, changed),
    };

    readonly Dictionary<string, OrderedDictionary<int, Asset>> m_AssetMap = [];
    readonly Dictionary<int, ItemData> m_ItemMap = [];
    (bool Rose, long Before) goldChange, diamondChange;
    TreasureBoxInfoNtf? m_TreasureInfo;
    int m_NestGuardDailyTreauseTimes;

    static int CurrentEra => GameData.I.TaskData.EraTaskData?.curID ?? 0;

    public void Init()
    {
        Clear();
        MessageMgr.RegisterMsg<AssetNtf>(this, OnAssets);
        MessageMgr.RegisterMsg<UseItemAck>(this, OnItemUsed);
        MessageMgr.RegisterMsg<RewardGainedNtf>(this, OnRewardGained);
        MessageMgr.RegisterMsg<TreasureBoxInfoNtf>(this, OnTreasureBoxes);
        MessageMgr.RegisterMsg<NestGuardDailyTreauseTimesNtf>(this, OnNestGuardTimes);
        MessageMgr.RegisterMsg<NpcLocationNtf>(this, OnEnemySummoned, silentRefusal: true);
        this.Forward<ItemMergeAck>(TEventType.MergeItemAck);
        this.Forward<ItemStoreBuyUseAck>(TEventType.ItemStoreBuyUseAck);
        this.Forward<DropAssetNtf>(TEventType.DropAsset);
    }

    /// <summary>In order of arrival, those at 0 too. What regenerates is read through <see cref="GetRestore"/> instead.</summary>
    public IReadOnlyList<Asset> GetAssetListByTyp(string type) =>
        type != AssetType.Recover && m_AssetMap.TryGetValue(type, out var assets) ? assets.Values : [];

    /// <summary>Always 0 for what regenerates.</summary>
    public long GetAssetCountByTypID(string typ, int id) => typ == AssetType.Recover ? 0 : Find(typ, id)?.val ?? 0;

    public long GetVMCount(int Id) => GetAssetCountByTypID(AssetType.Vm, Id);

    public long GetRssCountByID(int id) => GetAssetCountByTypID(AssetType.Rss, id);

    public Asset GetRssDataByID(int id) => Find(AssetType.Rss, id) ?? new Asset { ID = id };

    /// <param name="maxXp">What the next level takes; 0 at the last.</param>
    public void GetXp(out long xp, out long maxXp) =>
        (xp, maxXp) = (GetAssetListByTyp(AssetType.Xp).FirstOrDefault()?.val ?? 0, LPlayer.I.GetNextLevelConfig()?.PlayerExp ?? 0);

    /// <summary>Null for an item that the player has none of. An era item is never held: its count is the era reached.</summary>
    public ItemData? GetItemByID(int id) => m_ItemMap.GetValueOrDefault(id) ?? (IsEraItem(id) ? new ItemData(id, CurrentEra) : null);

    public long GetItemCountByID(int id) => GetItemByID(id)?.Count ?? 0;

    /// <summary>In display order.</summary>
    public List<ItemData> GetItemListByClass(string cls)
    {
        var items = ItemsWhere(row => row.Class == cls);
        ItemData.SortItemDataList(items);
        return items;
    }

    public List<ItemData> GetItemListByDisplayLabels(string displayLabel) => ItemsWhere(row => row.DisplayLabels.Contains(displayLabel));

    public List<ItemData> GetItemListByUseLabels(string useLabel) => ItemsWhere(row => row.UseLabels.Contains(useLabel));

    public List<ItemData> GetItemsByQuestClass(int questClass) => ItemsWhere(row => row.QuestClass == questClass);

    public List<ItemData> GetItemsByQuestClassSet(ICollection<int> questClassSet) =>
        ItemsWhere(row => questClassSet.Contains(row.QuestClass));

    public static void SortItemDataListByCount(List<ItemData> items) => items.Sort((a, b) => a.Count.CompareTo(b.Count));

    public void ClearAllItemIsNewFlag()
    {
        foreach (var item in m_ItemMap.Values) item.IsNew = false;
    }

    /// <summary>Whether the last notice of gold raised it.</summary>
    /// <param name="count">The amount before that notice.</param>
    public bool GetRssGoldAddInfo(out long count)
    {
        count = goldChange.Before;
        return goldChange.Rose;
    }

    /// <summary>As <see cref="GetRssGoldAddInfo"/>, for diamonds.</summary>
    public bool GetRssDiamondAddInfo(out long count)
    {
        count = diamondChange.Before;
        return diamondChange.Rose;
    }

    public TreasureBoxInfoNtf? GetTreasureBoxInfo() => m_TreasureInfo;

    /// <summary>How many chests the player has that open by the clock.</summary>
    public int TimedChests => (int)(GetItemCountByID(ConfigID.ItemDefaultTreasureHeroID) + GetItemCountByID(ConfigID.ItemDefaultTreasureSoliderID));

    /// <summary>One of them can be opened without a price.</summary>
    public bool HasReadyChest =>
        IsReady(ConfigID.ItemDefaultTreasureHeroID, m_TreasureInfo?.hero) || IsReady(ConfigID.ItemDefaultTreasureSoliderID, m_TreasureInfo?.soldier);

    public int GetNestGuardDailyTreauseTimes() => m_NestGuardDailyTreauseTimes;

    Asset? Find(string typ, int id) => m_AssetMap.TryGetValue(typ, out var assets) && assets.TryGetValue(id, out var asset) ? asset : null;

    List<ItemData> ItemsWhere(Func<CItem, bool> fits) => [.. m_ItemMap.Values.Where(item => item.Cfg != null && fits(item.Cfg))];

    static bool IsEraItem(int id) => CH<CItem>.I(id)?.Class == EraItemClass;

    void Clear()
    {
        m_AssetMap.Clear();
        m_ItemMap.Clear();
        PendingUse = null;
    }

    void OnAssets(AssetNtf notice)
    {
        foreach (var asset in notice.assets) Store(asset);

        foreach (string typ in notice.assets.Select(asset => asset.typ).Distinct())
            if (m_AssetRefreshEvent.TryGetValue(typ, out var announce))
                announce(notice.assets);
        EventMgr.FireEvent(TEventType.RefreshAssetAck, notice.assets);
        ShopBagMgr.I.SyncRedInfo();
    }

    void Store(Asset asset)
    {
        long before = Find(asset.typ, asset.ID)?.val ?? asset.val;
        if (asset.ID == ConfigID.VM_Gold) goldChange = (asset.val > before, before);
        if (asset.ID == ConfigID.VM_Diamond) diamondChange = (asset.val > before, before);

        if (!m_AssetMap.TryGetValue(asset.typ, out var assets)) m_AssetMap[asset.typ] = assets = [];
        assets[asset.ID] = asset;
        if (asset.typ == AssetType.Item) CountItem(asset.ID, asset.val);
    }

    void CountItem(int id, long count)
    {
        if (count == 0)
        {
            m_ItemMap.Remove(id);
        }
        else if (m_ItemMap.TryGetValue(id, out var item))
        {
            item.Count = count;
        }
        else if (count > 0)
        {
            Unknown.RowOrReport<CItem>(id);
            m_ItemMap[id] = new ItemData(id, count, isNew: true);
        }
    }

    bool IsReady(int chest, TreasureBoxInfo? clock) => GetItemCountByID(chest) > 0 && !(GameTime.Time < clock?.openTime);

    void OnTreasureBoxes(TreasureBoxInfoNtf notice)
    {
        m_TreasureInfo = notice;
        EventMgr.FireEvent(TEventType.TreasureBoxInfoNtf);
    }

    void OnNestGuardTimes(NestGuardDailyTreauseTimesNtf notice)
    {
        m_NestGuardDailyTreauseTimes = notice.times;
        EventMgr.FireEvent(TEventType.OnNestGuardDailyTreauseTimesNtf);
    }
}
