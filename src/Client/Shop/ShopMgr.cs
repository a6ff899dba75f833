namespace Logic;

[Later("Shop")]
public sealed class ShopMgr : Ins<ShopMgr>
{
    public void InitData() { }
    public void UnInitData() { }

    public void OpenGiftPanel(ShopTabEnum tab) => FloatTips.FloatNotOpenYet();

    public void OpenShopPanel(ShopTabEnum tabModule, bool isScrollEnd, ItemData? item = null) => FloatTips.FloatNotOpenYet();
    public void CheckLoginOpenPanel() { }
}
