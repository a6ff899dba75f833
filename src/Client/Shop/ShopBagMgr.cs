namespace Logic;

[Later("Shop")]
public sealed class ShopBagMgr : Ins<ShopBagMgr>
{
    public void Init() { }
    public void SyncRedInfo(bool isAdd) { }
}
