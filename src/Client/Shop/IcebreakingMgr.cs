namespace Logic;

[Later("Shop")]
public sealed class IcebreakingMgr : SessionIns<IcebreakingMgr>
{
    public bool CheckIsGetIceGift() => false;
    public bool CheckHasIceGift() => false;
}
