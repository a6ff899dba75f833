namespace UI;

public sealed class UIComposeItemPopData : PopupData
{
    /// <summary>The item that is merged.</summary>
    public CItem Item = null!;
}

/// <summary>Merges items of one kind into items of the next.</summary>
[Popup("Public/UIComposeItemPop")]
public sealed class UIComposeItemPop : BasePopup
{
    [PopupField("Root")] ShopBagBarWidget amount;
    [PopupField("Root/Name")] Text itemName;
    [PopupField("Root/Desc")] Text itemDesc;
    [PopupField("Root/Item/Icon")] Image itemIcon;
    [PopupField("Root/Item/BG")] Image itemBG;


    public override bool PopBackEnabled => true;

    CItem Source => ((UIComposeItemPopData)Data!).Item;

    /// <summary>Whether the player has what that item is made of.</summary>
    public static bool CanCompose(int id) => SourceOf(id) is { } source && GetMaxSynNumber(source, CheckIsNeedLowSynthesis(source)) > 0;

    /// <summary>Offers to make that item.</summary>
    public static void ComposeItem(int id)
    {
        if (CanCompose(id) && SourceOf(id) is { } source)
            PopupManager.I.ShowDialog<UIComposeItemPop>(new UIComposeItemPopData { Item = source });
        else
            FloatTips.FloatKey("Map_Teleport_Noitem");
    }

    /// <summary>How many can be made of the item, for some kinds also out of what its own parts would give.</summary>
    public static long GetMaxSynNumber(CItem item, bool isLow)
    {
        if (item.IsMerge is not [> 0 and var needed, _]) return 0;

        long makeable = isLow && SourceOf(item.Id) is { } lower ? GetMaxSynNumber(lower, true) : 0;
        return (makeable + PlayerAssetsMgr.I.GetItemCountByID(item.Id)) / needed;
    }

    protected override void OnStart()
    {
        sceneObject.Child("Root/Title/CloseBtn").OnClick(() => Close());
        sceneObject.Child("Root/BuyBtn").OnClick(() =>
        {
            SendSynthesis(Source, amount.Count);
            Close();
        });
    }

    protected override void OnDataReady()
    {
        var made = CH<CItem>.I(Source.IsMerge[1])!;
        var record = new ItemData(made.Id, 0);
        itemName.Value = record.GetShowName();
        itemDesc.Value = record.GetShowDesc();
        UIHelper.SetImage(itemIcon, made.StandardIcon, "NewItem");
        UIHelper.SetImage(itemBG, UIHelper.GetBagQuelity(made.Quality), "Quality");
        amount.SetData(int.CreateSaturating(GetMaxSynNumber(Source, CheckIsNeedLowSynthesis(Source))));
    }

    static CItem? SourceOf(int madeId) => CH<CItem>.RawList().FirstOrDefault(row => row.IsMerge is [_, var made] && made == madeId);

    static bool CheckIsNeedLowSynthesis(CItem item) => item.Class.Equals("item_tech", StringComparison.OrdinalIgnoreCase);

    /// <summary>What is missing is made first, from the lowest kind up.</summary>
    static void SendSynthesis(CItem item, long count)
    {
        long missing = count * item.IsMerge[0] - PlayerAssetsMgr.I.GetItemCountByID(item.Id);
        if (missing > 0 && SourceOf(item.Id) is { } lower) SendSynthesis(lower, missing);
        MessageMgr.Send(new ItemMergeReq { itemID = item.Id, times = (int)count });
    }
}
