namespace Logic;

[Later("Shop")]
public sealed class IcebreakingMgr : Ins<IcebreakingMgr>
{
    public bool CheckIsGetIceGift() => false;
    public bool CheckHasIceGift() => false;
}
