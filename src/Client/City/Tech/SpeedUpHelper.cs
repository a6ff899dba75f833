namespace Logic;

/// <summary>Prices in diamonds for time and missing resources, and the duration and price of research.</summary>
public static class SpeedUpHelper
{
    /// <param name="time">In milliseconds.</param>
    public static int CalcTimeCost(long time) => TableSet.Current.TimePrice(time) ?? LogMissingPrice(TableSet.SpeedUpId);

    /// <summary>Price of <paramref name="num"/> times the given amounts. The price of each item is rounded separately.</summary>
    public static int CalcItem(IEnumerable<CValTypId_isi> itemList, int num = 1) =>
        itemList.Sum(item => TableSet.Current.QuickBuyPrice(item.Id, (long)num * item.Val) ?? LogMissingPrice(item.Id));

    /// <summary>Price in diamonds for skipping a wait, and for any part of the cost that the player can't pay.</summary>
    /// <param name="time">In milliseconds.</param>
    public static int GetInstantPrice(IEnumerable<CValTypId_isi> cost, long time)
    {
        var missing = cost.Select(MissingOf).Where(part => part.Val > 0);
        return CalcTimeCost(time) + CalcItem(missing);
    }

    /// <summary>A time in any unit, shortened by the player's research speed.</summary>
    public static long CatulateStudyTime(long oriTime) => TableSet.ResearchTime(oriTime, PlayerPropGameData.Bonus);

    /// <summary>Price of research, including the player's discounts.</summary>
    public static List<CValTypId_isi> CostOf(CR8Tech row) => TableSet.ResearchCost(row, PlayerPropGameData.Bonus);

    static CValTypId_isi MissingOf(CValTypId_isi part)
    {
        long owned = PlayerAssetsMgr.I.GetAssetCountByTypID(part.Typ, part.Id);
        return new() { Typ = part.Typ, Id = part.Id, Val = part.Val - (int)Math.Min(part.Val, owned) };
    }

    static int LogMissingPrice(int id)
    {
        D.Error("找不到快速购买(R8QuickBuy)配置。id:{0}", id);
        return 0;
    }
}
