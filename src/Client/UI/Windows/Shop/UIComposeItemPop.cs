namespace UI;

public sealed class UIComposeItemPopData : PopupData
{
    /// <summary>The item to merge.</summary>
    public CItem Item = null!;
}

/// <summary>Merges items of one kind into the next one.</summary>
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

    protected override void OnStart()
    {
        sceneObject.Child("Root/BuyBtn").OnClick(() =>
        {
            ItemMerging.SendSynthesis(Source, amount.Count);
            Close();
        });
    }

    protected override void OnDataReady()
    {
        var result = CH<CItem>.I(Source.IsMerge[1])!;
        var record = new ItemData(result.Id, 0);
        itemName.Value = record.GetShowName();
        itemDesc.Value = record.GetShowDesc();
        UIHelper.SetImage(itemIcon, result.StandardIcon, "NewItem");
        UIHelper.SetImage(itemBG, UIHelper.GetBagQuelity(result.Quality), "Quality");

        bool needsLower = ItemMerging.CheckIsNeedLowSynthesis(Source);
        amount.SetData(int.CreateSaturating(ItemMerging.GetMaxSynNumber(Source, needsLower)));
    }
}
