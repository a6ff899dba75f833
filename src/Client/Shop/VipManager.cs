namespace Logic;

[Later("Shop")]
public sealed class VipManager : SessionIns<VipManager>
{
    public void OpenVipStore() => FloatTips.FloatNotOpenYet();
    public void OpenVip() => FloatTips.FloatNotOpenYet();
}
