namespace UI;

/// <summary>What a fortress or flag costs whoever builds it.</summary>
static class TerritoryPrice
{
    /// <summary>The key of what to tell a player who can't pay; null if he can.</summary>
    public static string? ReasonAgainst(CUnionTerritory row) =>
        PlayerAssetsMgr.I.HaveAssets(row.Cost) == "" ? null : "Union_Store_No_Money";

    public static void Show(Text label, CUnionTerritory row)
    {
        if (row.Cost is [var cost, ..]) label.Value = UIStringUtils.ExchangeValue(cost.Val);
        LackColor.Show(label, ReasonAgainst(row) != null);
    }
}
