namespace Logic;

[Later("Shop")]
public sealed class GrouthFundMgr : SessionIns<GrouthFundMgr>
{
    public void GetGrowthGundInfo() { }
}
