using Game.Config;

namespace Cfg.H;

// What waits and research cost, which client and server must answer alike.
public sealed partial class TableSet
{
    /// <summary>The currency that shortens a wait, counted in minutes.</summary>
    public const int SpeedUpId = 11151005;

    /// <summary>The diamonds that buy that much of an asset: whole packs, and at least 1. Null when it isn't sold.</summary>
    public int? QuickBuyPrice(int assetId, long amount)
    {
        var offers = Index(static tables => tables.All<CR8QuickBuy>().ToLookup(row => row.ItemId.Id));
        if (offers[assetId].LastOrDefault() is not { } pack) return null;

        float packs = MathF.Ceiling((float)amount / pack.ItemId.Val);
        return (int)Math.Max(1, MathF.Floor(packs * pack.Cost));
    }

    /// <summary>The diamonds that end a wait. Every started minute counts.</summary>
    public int? TimePrice(long milliseconds) => QuickBuyPrice(SpeedUpId, (long)MathF.Ceiling(milliseconds / 1000 / 60f));

    /// <summary>The diamonds that end the rest of a place at the altar. Every started minute counts.</summary>
    public static long AltarRestPrice(long seconds)
    {
        long minutes = (seconds + 59) / 60;
        return (long)(MetaConfig.Altar_Cooldown_Diamondnum * minutes);
    }

    /// <summary>What opens a chest before its time: diamonds for one with what heroes need, gold for one with soldiers.</summary>
    public static long TimedChestPrice(bool isForHeroes, long milliseconds)
    {
        float perMinute = isForHeroes ? MetaConfig.Timechest_diamond_exchange : MetaConfig.Timechest_gold_exchange;
        return (long)(perMinute * milliseconds / 60_000);
    }

    /// <param name="bonus">Gives the player's property of an id, in ten-thousandths.</param>
    public static long ResearchTime(long time, Func<int, double> bonus) => (long)(time / (bonus(GameConfig.STUDY_SPEED_UP) / Whole + 1));

    /// <summary>The price of the step from this row's level to the next. Discounts apply to currencies only.</summary>
    /// <param name="bonus">Gives the player's property of an id, in ten-thousandths.</param>
    public static List<CValTypId_isi> ResearchCost(CR8Tech row, Func<int, double> bonus)
    {
        int ownDiscount = row.Type == TechType.Castle ? GameConfig.PROP_CITY_UPCOIN_DEC : GameConfig.PROP_TECH_UPCOIN_DEC;
        double share = 1 - (bonus(GameConfig.PROP_ALL_UPCOIN_DEC) + bonus(ownDiscount)) / Whole;
        if (share == 1) return row.UpgradeCost; // The main screen asks each second.

        return row.UpgradeCost.ConvertAll(Reduced);

        CValTypId_isi Reduced(CValTypId_isi cost)
        {
            if (cost.Typ != AssetType.Vm) return cost;
            return new() { Typ = cost.Typ, Id = cost.Id, Val = Math.Max(0, (int)(share * cost.Val)) };
        }
    }

    /// <summary>A price at a discount, without its fraction.</summary>
    /// <param name="factor">1 is the full price.</param>
    public static long Discounted(int price, float factor) => (long)((decimal)factor * price);
}
