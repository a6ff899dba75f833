using Game.Level;

namespace Logic;

/// <summary>An item in the bag, or an offer of the item store.</summary>
public sealed class ShopBagData(CItem row, long count)
{
    // Classes of items.
    public const string IncomeHours = "item_hu_time_vm";
    public const string NestGuardTreasure = "item_nestguard_treasure";
    public const string SkinOnLoan = "item_skin";
    public const string Bait = "item_call_monster";

    /// <summary>Number of chests from guards that can still be opened today.</summary>
    internal static int TreasuresLeftToday =>
        (int)MetaConfig.Maximum_Use_Of_Guard_Treasure - PlayerAssetsMgr.I.GetNestGuardDailyTreauseTimes();

    public CItem Cfg => row;

    /// <summary>In the bag, the number that the player has. In the store, the number per purchase.</summary>
    public long Count => count;

    /// <summary>What one purchase costs; null in the bag.</summary>
    public VMData? Price { get; init; }

    /// <summary>The offer's row; 0 in the bag.</summary>
    public int ItemStoreId { get; init; }

    public bool IsSelect { get; set; }

    public ItemData itemData { get; } = new(row.Id, count);

    public bool GetIsShowCount() => Price == null;

    public bool GetIsSelect() => IsSelect;

    /// <summary>Maximum number that the player can select for use.</summary>
    public int GetMaxUseCount()
    {
        if (row.Class == NestGuardTreasure) return (int)Math.Min(count, Math.Max(1, TreasuresLeftToday));

        return (int)(count < row.MaxUse ? count : Math.Max(1, row.MaxUse));
    }

    /// <summary>Maximum number of items that can be made from it at once; 0 if it can't be merged.</summary>
    public int GetMaxMergeCount()
    {
        const int maxCount = 9999;
        return row.IsMerge is [var needed, ..] && needed > 0 ? Math.Min(maxCount, GetMaxUseCount() / needed) : 0;
    }

    /// <summary>Whether no more can be bought today.</summary>
    public bool IsSoldOut => ItemStoreMgr.I.GetItemStoreData(ItemStoreId) is { } offer && ItemStoreMgr.I.GetRemainingPurchases(offer) < 1;

    /// <summary>At least 1, even if none are left. The server refuses such a purchase.</summary>
    public int GetMaxBuyCount() =>
        ItemStoreMgr.I.GetItemStoreData(ItemStoreId) is { } offer ? Math.Max(1, ItemStoreMgr.I.GetRemainingPurchases(offer)) : 1;

    /// <summary>Number that the item adds to the bag's red dot.</summary>
    public int GetRedPointCount() => row switch
    {
        _ when Price != null => 0,
        { Class: NestGuardTreasure } => (int)Math.Min(count, Math.Max(0, TreasuresLeftToday)),
        { Class: SkinOnLoan } => ShopSkinMgr.I.IsRedundant(row) ? 0 : (int)count,
        { Class: "item_hero_chest", IsMerge: [> 0 and var needed, ..] } => (int)(count / needed),
        _ => 0,
    };

    /// <summary>The income that this many of the item give at the player's stage; null if it is a different type of item.</summary>
    public (CVm Currency, long Amount)? GetIncome(int count)
    {
        if (row is not { Class: IncomeHours, CategoryParam.Effect: [var minutes, ..] }) return null;
        if (CH<CVm>.I(minutes.Id) is not { } currency) return null;

        var stage = TableSet.Current.Stage(LevelGameData.I.CurrGameLevel);
        int rate = currency.Id == ConfigID.VM_Gold ? stage.Drop1 : stage.Drop2;
        return (currency, FakeWarReward.YieldOf(rate, minutes.Val * 60L * count));
    }
}
