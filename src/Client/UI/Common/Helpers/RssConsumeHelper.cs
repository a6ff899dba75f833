namespace UI;

/// <summary>Continues with an action only if the player can pay for it.</summary>
public static class RssConsumeHelper
{
    /// <summary>
    /// Calls <paramref name="succCallback"/> if the player has enough of each resource. Otherwise, calls <paramref name="failCallback"/>
    /// with the missing resources or, if it is null, only shows a toast.
    /// </summary>
    public static void UseRss(
        IEnumerable<PublicFunc.RssConsume> costAssets, Action succCallback, Action<List<PublicFunc.RssConsume>>? failCallback = null)
    {
        var missing = costAssets.Select(ShortfallOf).Where(lack => lack.Val > 0).ToList();
        if (missing.Count == 0)
            succCallback();
        else if (failCallback != null)
            failCallback(missing);
        else
            FloatTips.FloatKey("LC_BUILDING_insufficient_resources");
    }

    /// <summary>Returns the missing amount of a resource. It is 0 or negative if the player has enough.</summary>
    static PublicFunc.RssConsume ShortfallOf(PublicFunc.RssConsume cost) =>
        new() { Typ = cost.Typ, Id = cost.Id, Val = cost.Val - PlayerAssetsMgr.I.GetRssCountByID(cost.Id) };
}
