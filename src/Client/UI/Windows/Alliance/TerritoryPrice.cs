namespace UI;

/// <summary>Price of a fortress or flag for the player who builds it.</summary>
static class TerritoryPrice
{
    /// <summary>Text key of the message for a player who can't pay; null if they can.</summary>
    public static string? ReasonAgainst(CUnionTerritory row) =>
        PlayerAssetsMgr.I.HaveAssets(row.Cost) == "" ? null : "Union_Store_No_Money";

    public static void Show(Text label, CUnionTerritory row)
    {
        if (row.Cost is [var cost, ..]) label.Value = UIStringUtils.ExchangeValue(cost.Val);
        ShortageColor.Show(label, ReasonAgainst(row) != null);
    }
}
