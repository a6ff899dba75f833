namespace Logic;

[Later("Alliance")]
public sealed class AllianceShopMgr : Ins<AllianceShopMgr>
{
    public void OpenAllianceShop() => FloatTips.FloatNotOpenYet();
}
