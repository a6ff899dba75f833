namespace Logic;

[Later("Shop")]
public sealed class GrouthFundMgr : Ins<GrouthFundMgr>
{
    public void GetGrowthGundInfo() { }
}
