namespace Logic;

[Later("Shop")]
public sealed class SubShopMgr : Ins<SubShopMgr>
{
    public void InitData() { }
    public void UnInitData() { }
}
