namespace Logic;

[Later("Shop")]
public sealed class ShopMgr : Ins<ShopMgr>
{
    public void InitData() { }
    public void UnInitData() { }
}
