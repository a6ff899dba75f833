namespace UI;

/// <summary>An item on a shelf of the alliance shop.</summary>
public sealed class AllianceShopItemWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Count/Text")] Text count;
    [PopupField("Quality")] Image qualityImg;
    [PopupField("Icon")] Image iconImg;
    [PopupField("HighLight")] SceneObject highlightImg;
    [PopupField("Black")] Image activeBlackImg;
    [PopupField("Price")] PricecTextWidget fullPrice;
    [PopupField("DiscountPrice")] PricecTextWidget discount;
    [PopupField("Tip")] SceneObject tip;
    [PopupField("Tip/Text")] Text percent;
    [PopupField("Time/Text")] Text regularName;
    [PopupField("Time/Text1")] Text discountedName;

    /// <param name="missing">Text that names the technology that the alliance still needs for the item; empty for none.</param>
    public void SetData(AllianceShopItemData goods, string missing)
    {
        count.Value = goods.GetShowCount();
        UIHelper.SetImage(qualityImg, $"{UIHelper.GetBagQuelity(goods.quality)}", "Quality");
        UIHelper.SetImage(iconImg, goods.icon, "NewItem");
        activeBlackImg.Enabled = goods.curCount < 1 || missing != "";
        rootObj.OnClick(() => Buy(goods, missing));

        // The template has a separate label for the names of discounted items.
        bool isDiscounted = goods.itemType == UnionShopItemType.Percent;
        regularName.Value = isDiscounted ? "" : goods.itemData.Name;
        discountedName.Value = isDiscounted ? goods.itemData.Name : "";
        ShowPrice(goods, isDiscounted);
    }

    void ShowPrice(AllianceShopItemData goods, bool isDiscounted)
    {
        fullPrice.SetRootVisible(!isDiscounted);
        fullPrice.SetData(goods.GetItemVm(), checkMoney: true);

        discount.SetRootVisible(isDiscounted);
        discount.SetData(goods.GetItemVm(), checkMoney: true, goods.GetOriginVm());
        highlightImg.Active = isDiscounted;
        tip.Active = isDiscounted;
        percent.Value = goods.GetPercentShow(needPercent: true);
    }

    static void Buy(AllianceShopItemData goods, string missing)
    {
        if (missing != "")
            FloatTips.FloatMsg(missing);
        else if (goods.curCount < 1)
            FloatTips.FloatKey("Union_Store_Soldout_Tips");
        else
            SubShopMgr.I.ShowBuyDialog(ShopType.SHOP_UNION, goods.shopItemId, CH<CItem>.I(goods.Cfg.Good), goods.GetItemVm(),
                goods.curCount);
    }
}
