namespace Logic;

[Later("Shop")]
public sealed class ShopMgr : SessionIns<ShopMgr>
{
    public void InitData()
    {
        TreasureMgr.I.InitData();
        TreasureDetailMgr.I.InitData();
    }

    public bool CheckCostEnough(VMData? price) => price?.Cfg != null && PlayerAssetsMgr.I.GetVMCount(price.Cfg.Id) >= price.Count;

    public void OpenGiftPanel(ShopTabEnum tab) => FloatTips.FloatNotOpenYet();

    public void OpenShopPanel(ShopTabEnum tabModule, bool isScrollEnd, ItemData? item = null) => FloatTips.FloatNotOpenYet();
    public void CheckLoginOpenPanel() { }
}
