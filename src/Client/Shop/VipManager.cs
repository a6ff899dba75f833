namespace Logic;

[Later("Shop")]
public sealed class VipManager : Ins<VipManager>
{
    public void OpenVipStore() => FloatTips.FloatNotOpenYet();
    public void OpenVip() => FloatTips.FloatNotOpenYet();
}
