namespace Logic;

/// <summary>What time and missing resources cost in diamonds, and how long research takes.</summary>
public static class SpeedUpHelper
{
    /// <param name="time">In milliseconds. Every started minute is paid, and nothing is cheaper than 1.</param>
    public static int CalcTimeCost(long time) => TableSet.Current.TimePrice(time) ?? Unpriced(TableSet.SpeedUpId);

    /// <summary>The price of all these amounts, <paramref name="num"/> times over. Each is rounded by itself.</summary>
    public static int CalcItem(IEnumerable<CValTypId_isi> itemList, int num = 1) =>
        itemList.Sum(item => TableSet.Current.QuickBuyPrice(item.Id, (long)num * item.Val) ?? Unpriced(item.Id));

    /// <summary>The diamonds for a wait, and for whatever the player lacks of the cost.</summary>
    /// <param name="time">In milliseconds.</param>
    public static int PriceNow(IEnumerable<CValTypId_isi> cost, long time)
    {
        var missing = cost.Select(MissingOf).Where(part => part.Val > 0);
        return CalcTimeCost(time) + CalcItem(missing);
    }

    /// <summary>A time in any unit, shortened by the player's research speed.</summary>
    public static long CatulateStudyTime(long oriTime) => TableSet.ResearchTime(oriTime, PlayerPropGameData.Bonus);

    /// <summary>The price of a research after the player's discounts.</summary>
    public static List<CValTypId_isi> CostOf(CR8Tech row) => TableSet.ResearchCost(row, PlayerPropGameData.Bonus);

    static CValTypId_isi MissingOf(CValTypId_isi part)
    {
        long owned = PlayerAssetsMgr.I.GetAssetCountByTypID(part.Typ, part.Id);
        return new() { Typ = part.Typ, Id = part.Id, Val = part.Val - (int)Math.Min(part.Val, owned) };
    }

    static int Unpriced(int id)
    {
        D.Error("找不到快速购买(R8QuickBuy)配置。id:{0}", id);
        return 0;
    }
}
