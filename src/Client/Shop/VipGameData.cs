namespace Game.Data;

[Later("Shop")]
public sealed class VipGameData : SessionIns<VipGameData>
{
    public int curVipLevel => 0;
    public VipData? GetSelfVipInfo() => null;
    public VipData? GetVipDataBuyLevel(int level) => null;
}

[Later("Shop")]
public sealed class VipData
{
    public CVipInfo? vipInfoCfg;
    public int vipLv;
    public bool isGetFree;
}
