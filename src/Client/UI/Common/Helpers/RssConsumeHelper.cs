namespace UI;

/// <summary>Goes on with something only if the player can pay for it.</summary>
public static class RssConsumeHelper
{
    /// <summary>
    /// Goes on when the player owns enough of each resource. Else the failure hears what is missing; without one a toast says so.
    /// </summary>
    public static void UseRss(
        IEnumerable<PublicFunc.RssConsume> costAssets, Action succCallback, Action<List<PublicFunc.RssConsume>>? failCallback = null)
    {
        var missing = costAssets.Select(LackOf).Where(lack => lack.Val > 0).ToList();
        if (missing.Count == 0)
            succCallback();
        else if (failCallback != null)
            failCallback(missing);
        else
            FloatTips.FloatKey("LC_BUILDING_insufficient_resources");
    }

    /// <summary>What the player still needs to pay the cost. Its amount is 0 or less when he owns enough.</summary>
    static PublicFunc.RssConsume LackOf(PublicFunc.RssConsume cost) =>
        new() { Typ = cost.Typ, Id = cost.Id, Val = cost.Val - PlayerAssetsMgr.I.GetRssCountByID(cost.Id) };
}
