namespace Logic;

/// <summary>A good of the shop, and what the player has bought of it.</summary>
public sealed class BagItemData(int cfgId, int count, long lastTime, long id)
{
    public long Id { get; set; } = id;
    public int CfgId { get; set; } = cfgId;
    public CR8Shop? D_Cfg { get; set; } = CH<CR8Shop>.I(cfgId);

    /// <summary>The purchases made.</summary>
    public int Count { get; set; } = count;

    /// <summary>When the last purchase was made, in milliseconds of server time.</summary>
    public long LastTime { get; set; } = lastTime;

    public bool GetIsCoolShop(long timeInterval) => GameTime.Time - LastTime < timeInterval;

    /// <summary>Despite the name, the start of the cool-down: the caller adds the interval.</summary>
    public long GetLeftTime(long timeInterval) => LastTime;

    public int GetCount() => Count;
}
