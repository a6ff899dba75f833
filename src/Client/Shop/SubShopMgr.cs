namespace Logic;

[Later("Shop")]
public sealed class SubShopMgr : SessionIns<SubShopMgr>
{
    public void InitData() { }
}
