namespace Logic;

/// <summary>The way into the alliance's shop.</summary>
public sealed class AllianceShopMgr : SessionIns<AllianceShopMgr>
{
    /// <summary>Shows the shop once its goods have come, or refreshes it.</summary>
    public void OpenAllianceShop() => SubShopMgr.I.GetShopInfoReq(ShopType.SHOP_UNION);
}
