namespace Logic;

/// <summary>The count of an asset whose row defines limits. Without a row, the limits are 0.</summary>
public abstract class CountedAsset
{
    public virtual long Count { get; set; }
    public long MaxOwn => Row?.MaxOwn ?? 0;
    public long MaxGet => Row?.MaxGet ?? 0;
    public long MaxUse => Row?.MaxUse ?? 0;
    public int DisplayKey => Row?.DisplayKey ?? 0;

    protected abstract IHeldRow? Row { get; }

    /// <summary>Increases the count, up to <see cref="MaxOwn"/>, and returns it.</summary>
    public long AddCount(long count) => Count = Math.Min(Count + count, MaxOwn);

    /// <summary>Decreases the count, down to 0, and returns it.</summary>
    public long MinusCount(long count) => Count = Math.Max(Count - count, 0);

    /// <summary>Maximum number that can be used at once.</summary>
    public long MaxShow() => Math.Min(Math.Min(MaxOwn, MaxUse), Count);
}
