namespace Logic;

/// <summary>Merges several items of one type into one of another. The game's table has a single such pair.</summary>
public static class ItemMerging
{
    /// <summary>Whether the player has enough items to make this one.</summary>
    public static bool CanCompose(int id) => SourceOf(id) is { } source && GetMaxSynNumber(source, CheckIsNeedLowSynthesis(source)) > 0;

    /// <summary>Offers to make the item, and closes the window with the other ways to get it.</summary>
    public static void ComposeItem(int id)
    {
        if (!CanCompose(id))
        {
            FloatTips.FloatKey("Map_Teleport_Noitem");
            return;
        }

        PopupManager.I.ClosePopup<UIComplementPop>();
        PopupManager.I.ShowDialog<UIComposeItemPop>(new UIComposeItemPopData { Item = SourceOf(id)! });
    }

    /// <summary>
    /// Number of items of the other type that can be made from this one, optionally including copies of it that could be made first.
    /// </summary>
    public static long GetMaxSynNumber(CItem item, bool isLow)
    {
        if (item.IsMerge is not [var needed, _] || needed <= 0) return 0;

        long makeable = isLow && SourceOf(item.Id) is { } lower ? GetMaxSynNumber(lower, isLow: true) : 0;
        return (makeable + PlayerAssetsMgr.I.GetItemCountByID(item.Id)) / needed;
    }

    static CItem? SourceOf(int resultId) => CH<CItem>.RawList().FirstOrDefault(row => row.IsMerge is [_, var result] && result == resultId);

    public static bool CheckIsNeedLowSynthesis(CItem item) => item.Class.Equals("item_tech", StringComparison.OrdinalIgnoreCase);

    /// <summary>Merges items. Missing ones are made first, starting with the lowest type.</summary>
    public static void SendSynthesis(CItem item, long count)
    {
        long missing = count * item.IsMerge[0] - PlayerAssetsMgr.I.GetItemCountByID(item.Id);
        if (missing > 0 && SourceOf(item.Id) is { } lower) SendSynthesis(lower, missing);
        MessageMgr.SendOnce(new ItemMergeReq { itemID = item.Id, times = (int)count });
    }
}
