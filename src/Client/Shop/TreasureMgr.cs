namespace Logic;

/// <summary>The shop's chests, the player's purchases, and the purchase in progress. All draws are made by the server.</summary>
public sealed partial class TreasureMgr : SessionIns<TreasureMgr>
{
    public const int SingleUseTreasureCount = 100;

    /// <summary>The value that <see cref="GetItemType"/> returns for a hero's item.</summary>
    const int HeroItem = 4;

    const int FirstHeroCard = 20010000, LastHeroCard = 20110034;

    /// <summary>Keys for chests with a higher row id aren't counted in the red dot.</summary>
    const int LastCountedChest = 301;

    const int HotRefreshMilliseconds = 10_000;

    /// <summary>
    /// Indices in <see cref="GetTreasureData"/> of the chests offered on the main screen, by priority. Missing ones are skipped.
    /// </summary>
    static readonly int[] shortcuts = [11, 0, 1, 2];

    Dictionary<ShopTypeEnum, List<ShopItemData>> shopData = [];
    readonly Dictionary<int, BagItemData> hasShopData = [];
    long hotRefreshTime;
    long drawCardFreeRefreshTime;
    int treasureAllCount;

    public void InitData()
    {
        shopData = Enum.GetValues<ShopTypeEnum>().ToDictionary(page => page, GetShopItemByType);
        shopData[ShopTypeEnum.Prop] = [];
        hasShopData.Clear();
        MessageMgr.RegisterMsg<ShopBuyAck>(this, OnShopBuyAck);
        MessageMgr.RegisterMsg<ShopRecordsNtf>(this, OnShopRecordsNtf);
    }

    public List<ShopItemData>? GetShopDataByType(ShopTypeEnum category) => shopData.GetValueOrDefault(category);

    public List<ShopItemData> GetShopItemByType(ShopTypeEnum category) =>
        [.. CH<CR8Shop>.RawList().Where(row => row.Category == (int)category).Select(row => new ShopItemData(row, id: 0))];

    /// <summary>The plain chests, then the better ones.</summary>
    public List<ShopItemData> GetTreasureData() =>
        [.. GetShopDataByType(ShopTypeEnum.Treasure) ?? [], .. GetShopDataByType(ShopTypeEnum.AdvancedTreasure) ?? []];

    /// <summary>The player's purchases, by the row of the shop.</summary>
    public IReadOnlyDictionary<int, BagItemData> GetHasShopData() => hasShopData;

    public int GetHotShopTimes(int cfgId) => hasShopData.GetValueOrDefault(cfgId)?.Count ?? 0;

    public bool GetIsCoolingShopData(int cfgId, long timeInterval) =>
        hasShopData.TryGetValue(cfgId, out var record) && GameTime.Time - record.LastTime < timeInterval;

    /// <summary>The time of the last purchase, in milliseconds; 0 if unknown.</summary>
    public long GetCoolLeftTime(int cfgId) => hasShopData.GetValueOrDefault(cfgId)?.LastTime ?? 0;

    public long GetDrawCardFreeTime() => drawCardFreeRefreshTime;

    public bool IsDrawCardFreeTime() => GameTime.Time >= drawCardFreeRefreshTime;

    /// <summary>Ten seconds after the first call.</summary>
    public long GetHotRefreshTime()
    {
        if (hotRefreshTime == 0) hotRefreshTime = GameTime.Time + HotRefreshMilliseconds;
        return hotRefreshTime;
    }

    public static long GetUsedCount(int itemId) => PlayerAssetsMgr.I.GetItemCountByID(itemId);

    /// <summary>4 for a hero's item, which the table lacks, 1 for any other item, else 0.</summary>
    public int GetItemType(int id, string type)
    {
        var item = type == AssetType.Item ? CH<CItem>.I(id) : null;
        return item switch
        {
            null => 0,
            { Class: "item_hero" } => HeroItem,
            _ => 1,
        };
    }

    public bool IsHeroCard(int itemId) => itemId is >= FirstHeroCard and <= LastHeroCard || GetItemType(itemId, AssetType.Item) == HeroItem;

    /// <summary>
    /// Limits the count to the number of the item that can be used at once. If that is -1, uses the limit of the chest's key.
    /// </summary>
    public int CheckMaxCount(int count, int shopId, int itemId = -1)
    {
        var item = itemId == -1 ? KeyOf(CH<CR8Shop>.I(shopId)) : CH<CItem>.I(itemId);
        return (int)Math.Min(count, item?.MaxUse ?? count);
    }

    /// <summary>Number of keys that count in the red dot, plus 1 if a free draw is available.</summary>
    public int GetTreasureUsedCount()
    {
        var chests = GetTreasureData();
        if (chests is []) return 0;

        int keys = chests.Where(chest => chest.CfgId <= LastCountedChest).Sum(KeysFor);
        return IsDrawCardFreeTime() ? keys + 1 : keys;
    }

    public bool CheckRedNotify(out int redCount)
    {
        redCount = GetTreasureUsedCount();
        return redCount > 0;
    }

    public void SyncRedInfo()
    {
        int count = GetTreasureUsedCount();
        if (count == treasureAllCount) return;

        treasureAllCount = count;
        EventMgr.FireEvent(TEventType.ShopRed, ShopTabEnum.Treasure);
    }

    /// <summary>Whether the player has keys for the chest at that place of <see cref="GetTreasureData"/>.</summary>
    public bool GetTreasureUsedByType(int index, out int cfgId, out long id, out int useCount)
    {
        var chest = GetTreasureData().ElementAtOrDefault(index);
        cfgId = chest?.CfgId ?? 0;
        id = chest?.Id ?? 0;
        useCount = chest == null ? 0 : KeysFor(chest);
        return useCount > 0;
    }

    /// <summary>Finds the chests that one tap on the main screen opens. Returns false if the player has no keys for them.</summary>
    public bool CheckUIMainTreasure(out int cfgId, out long id, out int useCount, out int index)
    {
        foreach (int place in shortcuts)
        {
            if (!GetTreasureUsedByType(place, out cfgId, out id, out useCount)) continue;

            useCount = CheckMaxCount(useCount, cfgId);
            index = place;
            return true;
        }

        cfgId = 0;
        id = 0;
        useCount = 0;
        index = 0;
        return false;
    }

    static CItem? KeyOf(CR8Shop? chest) => chest?.MinorCost is { } key ? CH<CItem>.I(key.Id) : null;

    static int KeysFor(ShopItemData chest) => KeyOf(chest.D_Cfg) is { } key ? int.CreateSaturating(GetUsedCount(key.Id)) : 0;

    void OnShopRecordsNtf(ShopRecordsNtf notice)
    {
        hasShopData.Clear();
        foreach (var record in notice.records)
            hasShopData[record.cfgId] = new(record.cfgId, record.count, record.lastTime, record.id);
        drawCardFreeRefreshTime = notice.nextFreeTime;
    }
}
