namespace UI;

/// <summary>What the "again" button repeats: a purchase for <see cref="vmData"/>, or the use of <see cref="itemData"/>.</summary>
public sealed class DrawCardBtnData
{
    /// <summary>The row of <see cref="CR8Shop"/>.</summary>
    public int cfgId;

    public long shopServerId;
    public VMData? vmData;
    public ItemData? itemData;

    /// <summary>Number of draws per click.</summary>
    public int count;

    /// <summary>Called instead of making the purchase.</summary>
    public Action? clickCallBack;
}
