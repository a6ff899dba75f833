namespace Logic;

[Later("Board")]
public sealed class LOfflineRevenue : Ins<LOfflineRevenue>
{
    public void UpdateOfflineRevenue() { }
}
