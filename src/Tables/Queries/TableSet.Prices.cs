using Game.Config;

namespace Cfg.H;

// Prices of waiting times and research. Client and server must get the same results.
public sealed partial class TableSet
{
    /// <summary>Currency that shortens waiting times. Its unit is a minute.</summary>
    public const int SpeedUpId = 11151005;

    /// <summary>Returns the price in diamonds of an amount of an asset, in whole packs and at least 1; null if not for sale.</summary>
    public int? QuickBuyPrice(int assetId, long amount)
    {
        var offers = Index(static tables => tables.All<CR8QuickBuy>().ToLookup(row => row.ItemId.Id));
        if (offers[assetId].LastOrDefault() is not { } pack) return null;

        float packs = MathF.Ceiling((float)amount / pack.ItemId.Val);
        return (int)Math.Max(1, MathF.Floor(packs * pack.Cost));
    }

    /// <summary>Returns the price in diamonds for skipping a waiting time, which is charged by the minute.</summary>
    public int? TimePrice(long milliseconds) => QuickBuyPrice(SpeedUpId, (long)MathF.Ceiling(milliseconds / 1000 / 60f));

    /// <summary>Returns the price in diamonds for skipping the cooldown of an altar slot, rounded up to whole minutes.</summary>
    public static long AltarCooldownPrice(long seconds)
    {
        long minutes = (seconds + 59) / 60;
        return (long)(MetaConfig.Altar_Cooldown_Diamondnum * minutes);
    }

    /// <summary>Returns the price for opening a timed chest early, in diamonds for chests for heroes and in gold for soldiers.</summary>
    public static long TimedChestPrice(bool isForHeroes, long milliseconds)
    {
        float perMinute = isForHeroes ? MetaConfig.Timechest_diamond_exchange : MetaConfig.Timechest_gold_exchange;
        return (long)(perMinute * milliseconds / 60_000);
    }

    /// <param name="bonus">Returns a property of the player by id, in ten-thousandths.</param>
    public static long ResearchTime(long time, Func<int, double> bonus) => (long)(time / (bonus(GameConfig.STUDY_SPEED_UP) / Whole + 1));

    /// <summary>Returns the cost of upgrading from this row's level to the next. Discounts only apply to currencies.</summary>
    /// <param name="bonus">Returns a property of the player by id, in ten-thousandths.</param>
    public static List<CValTypId_isi> ResearchCost(CR8Tech row, Func<int, double> bonus)
    {
        int ownDiscount = row.Type == TechType.Castle ? GameConfig.PROP_CITY_UPCOIN_DEC : GameConfig.PROP_TECH_UPCOIN_DEC;
        double share = 1 - (bonus(GameConfig.PROP_ALL_UPCOIN_DEC) + bonus(ownDiscount)) / Whole;
        if (share == 1) return row.UpgradeCost; // Avoids a copy.

        return row.UpgradeCost.ConvertAll(Reduced);

        CValTypId_isi Reduced(CValTypId_isi cost)
        {
            if (cost.Typ != AssetType.Vm) return cost;
            return new() { Typ = cost.Typ, Id = cost.Id, Val = Math.Max(0, (int)(share * cost.Val)) };
        }
    }

    /// <summary>Returns a discounted price, rounded down.</summary>
    /// <param name="factor">1 means the full price.</param>
    public static long Discounted(int price, float factor) => (long)((decimal)factor * price);
}
