namespace Logic;

/// <summary>Makes items of one kind into items of the next.</summary>
public static class ItemMerging
{
    /// <summary>Whether the player has what that item is made of.</summary>
    public static bool CanCompose(int id) => SourceOf(id) is { } source && GetMaxSynNumber(source, CheckIsNeedLowSynthesis(source)) > 0;

    /// <summary>Offers to make that item, in place of the other ways to get it.</summary>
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

    /// <summary>How many can be made of the item, for some kinds also out of what its own parts would give.</summary>
    public static long GetMaxSynNumber(CItem item, bool isLow)
    {
        if (item.IsMerge is not [var needed, _] || needed <= 0) return 0;

        long makeable = isLow && SourceOf(item.Id) is { } lower ? GetMaxSynNumber(lower, isLow: true) : 0;
        return (makeable + PlayerAssetsMgr.I.GetItemCountByID(item.Id)) / needed;
    }

    static CItem? SourceOf(int madeId) => CH<CItem>.RawList().FirstOrDefault(row => row.IsMerge is [_, var made] && made == madeId);

    public static bool CheckIsNeedLowSynthesis(CItem item) => item.Class.Equals("item_tech", StringComparison.OrdinalIgnoreCase);

    /// <summary>What is missing is made first, from the lowest kind up.</summary>
    public static void SendSynthesis(CItem item, long count)
    {
        long missing = count * item.IsMerge[0] - PlayerAssetsMgr.I.GetItemCountByID(item.Id);
        if (missing > 0 && SourceOf(item.Id) is { } lower) SendSynthesis(lower, missing);
        MessageMgr.SendOnce(new ItemMergeReq { itemID = item.Id, times = (int)count });
    }
}
