namespace Logic;

/// <summary>Packs of the flash sale and those with a weekly or monthly limit. Also opens the window with the contents of a pack.</summary>
public sealed class CommonGiftMgr : GiftCounter<CommonGiftMgr>
{
    protected override ShopTabEnum Tab => ShopTabEnum.CommonGift;

    /// <summary>The packs that can still be bought.</summary>
    public List<GiftItemData> GetCommonGiftDatas() => GiftGameData.I.ForSale(GiftTypeEnum.Common);

    public bool CheckCommonGiftAllBuy() => GetCommonGiftDatas() is [];

    public bool GetCommonTabIsShow() => !CheckCommonGiftAllBuy();

    /// <param name="btnOpen">Whether the pack can be bought there.</param>
    public void OpenCommonGiftDetail(GiftItemData gift, bool btnOpen) =>
        PopupManager.I.ShowPanel<UICommonGiftPop>(new UICommonGiftPopData { giftData = gift, showBtn = btnOpen });
}
