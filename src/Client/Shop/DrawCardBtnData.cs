namespace UI;

/// <summary>What the button "again" repeats: a purchase for <see cref="vmData"/>, or the use of <see cref="itemData"/>.</summary>
public sealed class DrawCardBtnData
{
    /// <summary>The row of <see cref="CR8Shop"/>.</summary>
    public int cfgId;

    public long shopServerId;
    public VMData? vmData;
    public ItemData? itemData;

    /// <summary>Draws in one repeat.</summary>
    public int count;

    /// <summary>Takes the place of the purchase.</summary>
    public Action? clickCallBack;
}
