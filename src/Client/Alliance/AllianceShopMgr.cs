namespace Logic;

/// <summary>Opens the alliance's shop.</summary>
public sealed class AllianceShopMgr : SessionIns<AllianceShopMgr>
{
    /// <summary>Shows the shop once its goods have arrived, or refreshes it if it is already open.</summary>
    public void OpenAllianceShop() => SubShopMgr.I.GetShopInfoReq(ShopType.SHOP_UNION);
}
