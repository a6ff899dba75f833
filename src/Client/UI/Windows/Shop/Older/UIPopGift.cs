namespace UI;

/// <summary>Offers a temporary pack. If it is discounted, the original price is crossed out.</summary>
[Popup("Shop/UILimitPopupGift")]
public sealed class UIPopGift : HistoricPopup
{
    [PopupField("Root/BG")] RawImage bg;
    [PopupField("Root/TitleBar/Title")] Text titleText;
    [PopupField("Root/TitleBar/Time")] Text timeText;
    [PopupField("Root/TitleBar/Desc")] Text descText;
    [PopupField("Root/Tip/Num")] Text percentText;
    [PopupField("Root/ScrollView")] GiftDetailWidget detailWidget;
    [PopupField("Root/BuyBtn")] SceneObject buyBtn;
    [PopupField("Root/BuyBtn/Price/Price")] Text price;
    [PopupField("Root/BuyBtn/DiscountTest")] SceneObject before;
    [PopupField("Root/BuyBtn/DiscountTest/Text")] Text beforePrice;

    public override bool PopBackEnabled => true;

    protected override void OnPreShown()
    {
        if (!PopGiftMgr.I.CheckPopGiftShow(out var gift))
        {
            Close();
            return;
        }

        ShowGift(gift);
        ShowTime();
        Every(1, ShowTime);

        void ShowTime()
        {
            long left = gift.GetInvalidTime() - GameTime.Time;
            timeText.Value = UIHelper.GetFormatTime(left);
            if (left <= 0) Close();
        }
    }

    void ShowGift(GiftItemData gift)
    {
        UIHelper.SetRawImage(bg, gift.GetAssets(), "");
        titleText.Value = gift.GetName();
        descText.Value = gift.GetValueDesc();
        percentText.Value = gift.GetPercentDesc();
        price.Value = gift.GetPriceStr();
        before.Active = gift.GetPercentPrice() != "";
        beforePrice.Value = gift.GetPercentPrice();
        detailWidget.SetData(gift.GetReward(includeFirst: true));
        buyBtn.OnClick(() => GiftMgr.I.Buy(gift, isBought =>
        {
            if (isBought) Close();
        }));
    }
}
