namespace Logic;

[Later("Alliance")]
public sealed class AllianceShopMgr : SessionIns<AllianceShopMgr>
{
    public void OpenAllianceShop() => FloatTips.FloatNotOpenYet();
}
