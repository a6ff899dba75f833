namespace Logic;

/// <summary>Opens the alliance's shop.</summary>
public sealed class AllianceShopMgr : SessionIns<AllianceShopMgr>
{
    /// <summary>Requests the goods. When they arrive, the shop opens, unless the player has moved on by then.</summary>
    public void OpenAllianceShop() => SubShopMgr.I.GetShopInfoReq(ShopType.SHOP_UNION);
}
