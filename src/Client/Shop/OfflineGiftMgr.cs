namespace Logic;

[Later("Shop")]
public sealed class OfflineGiftMgr : SessionIns<OfflineGiftMgr>
{
    public string GetOfflineMaxEarnings() => Game.Utils.ResourceUtils.GetResourceShowStr(LOfflineRevenue.I.offlineData.max);
}
