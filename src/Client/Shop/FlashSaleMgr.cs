namespace Logic;

/// <summary>Counts the new packs of the flash sale.</summary>
public sealed class FlashSaleMgr : GiftCounter<FlashSaleMgr>
{
    protected override ShopTabEnum Tab => ShopTabEnum.FlashSale;

    public static bool Shows(GiftItemData gift) => ShopMgr.I.ParseTabInfo(GiftTabs.FlashSaleRow).Exists(tab => tab.id == gift.Group);
}
