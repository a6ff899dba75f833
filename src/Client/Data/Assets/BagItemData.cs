namespace Logic;

/// <summary>An item of the shop, with the player's purchases.</summary>
public sealed class BagItemData(int cfgId, int count, long lastTime, long id)
{
    public long Id { get; set; } = id;
    public int CfgId { get; set; } = cfgId;
    public CR8Shop? D_Cfg { get; set; } = CH<CR8Shop>.I(cfgId);

    /// <summary>Number of purchases.</summary>
    public int Count { get; set; } = count;

    /// <summary>Server time in milliseconds of the last purchase; 0 if the server hasn't sent it.</summary>
    public long LastTime { get; set; } = lastTime;

    public bool GetIsCoolShop(long timeInterval) => GameTime.Time - LastTime < timeInterval;

    /// <summary>Despite the name, the start of the cooldown. Callers have to add the interval themselves.</summary>
    public long GetLeftTime(long timeInterval) => LastTime;

    public int GetCount() => Count;
}
