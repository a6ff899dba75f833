namespace Game.Data;

[Later("Shop")]
public sealed class AdShopData
{
    public int GetAdLeftTime() => 0;
    public long GetLastTimeStamp() => 0;
    public int GetInterValTime() => 0;
    public int limit => 0;
    public int GetMaxAdCount() => 0;
}
