namespace UI;

/// <summary>Banner of the battle pass. Its button claims everything available, or sells the paid side.</summary>
public sealed class UIActivityBattlePassBanner(SceneObject root) : UIActivityBanner<ActivityBattlePassBannerModule>(root)
{
    [PopupField("Button")] BtnDescWidget giftBtn;
    [PopupField("Button")] Image giftBtnImage;
    [PopupField("Button1")] BtnCostWidget diamondBtn;

    protected override void OnRefresh()
    {
        base.OnRefresh();
        bool isForSale = !data.IsHavaGet && !data.IsUnLock;
        bool isForDiamonds = isForSale && data.BpType == BattlePassSale.ForDiamonds;
        var packForSale = isForSale && data.BpType == BattlePassSale.WithPack ? data.BpGift : null;
        diamondBtn.SetRootVisible(isForDiamonds);
        giftBtn.SetRootVisible(!isForSale || packForSale != null);
        Theme.Recolor(giftBtnImage, data.IsHavaGet ? "gold" : "green");

        if (data.IsHavaGet)
            ShowClaimButton();
        else if (isForDiamonds)
            OfferForDiamonds();
        else if (packForSale != null)
            OfferPack(packForSale);
        else
            ShowPurchased();
    }

    void ShowClaimButton()
    {
        giftBtn.SetData(LocalizationMgr.Get("Gift_monthcard_btn_01"));
        giftBtn.SetBtnClickCallBack(() => Data.ActvBatpassRewardsReq(ActId));
    }

    void OfferForDiamonds()
    {
        diamondBtn.SetBtnClickCallBack(() => Data.ActvUnlockPurchaseReq(data.ContentId, ActId));
        diamondBtn.SetData(new VMData(ConfigID.VM_Diamond, data.DiamondCount));
    }

    void OfferPack(GiftItemData pack)
    {
        giftBtn.SetPrice(pack);
        giftBtn.SetBtnClickCallBack(() => GiftMgr.I.Buy(pack));
    }

    void ShowPurchased()
    {
        giftBtn.SetData(LocalizationMgr.Get("Battlepass_bought"));
        giftBtn.SetBtnClickCallBack(() => { }, unless: () => "Battlepass_bought");
    }
}
