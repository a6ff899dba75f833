namespace UI;

/// <summary>A pack that first appears as a chest with its value. Clicking it shows the contents.</summary>
public sealed class GiftBoxWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Title")] Text nameText;
    [PopupField("Chest")] SceneObject chest;
    [PopupField("Chest/Desc")] Text worth;
    [PopupField("Chest/DescTitle")] Text diamonds;
    [PopupField("DescScroll")] GiftDetailWidget contents;
    [PopupField("Button")] BtnDescWidget buyBtn;

    public void SetData(GiftItemData gift)
    {
        nameText.Value = gift.GetName();
        worth.Value = gift.GetValueDesc();
        diamonds.Value =
            LocalizationMgr.Format("Gift_dailygift_value_desc_01", UIStringUtils.ExchangeCostValue(gift.GetDiamondCount()));
        buyBtn.SetData(gift.GetPriceStr());
        buyBtn.SetBtnClickCallBack(() => GiftMgr.I.Buy(gift), isEnable: !gift.IsSoldOut);
        contents.SetData(gift.GetReward(includeFirst: true), () => Turn(toChest: true));
        Turn(toChest: true);
    }

    protected override void OnInit() => rootObj.Child("BG1").OnClick(() => Turn(toChest: !chest.Active));

    void Turn(bool toChest)
    {
        chest.Active = toChest;
        contents.SetRootVisible(!toChest);
    }
}
