namespace Logic;

[Later("Shop")]
public sealed class OfflineGiftMgr : Ins<OfflineGiftMgr>
{
    public string GetOfflineMaxEarnings() => Game.Utils.ResourceUtils.GetResourceShowStr(LOfflineRevenue.I.offlineData.max);
}
