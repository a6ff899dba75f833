namespace Logic;

[Later("Board")]
public sealed class LOfflineRevenue : Ins<LOfflineRevenue>
{
    public void UpdateOfflineRevenue() { }
    public OfflineIncome? offlineData => null;
}

public sealed class OfflineIncome
{
    public long current, max;
}
