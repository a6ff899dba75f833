namespace Logic;

/// <summary>Counts the packs of a type that have been added since the player last looked at their tab.</summary>
public interface IGiftCounter
{
    /// <param name="isAdd">True to count another pack, false to start again from 0.</param>
    void SyncRedInfo(bool isAdd);

    bool CheckRedNotify(out int redCount);
}

/// <summary>A counter that updates the red dot of its tab.</summary>
public abstract class GiftCounter<T> : SessionIns<T>, IGiftCounter where T : GiftCounter<T>, new()
{
    int addGiftCount;

    protected abstract ShopTabEnum Tab { get; }

    public void SyncRedInfo(bool isAdd)
    {
        addGiftCount = isAdd ? addGiftCount + 1 : 0;
        EventMgr.FireEvent(TEventType.ShopRed, Tab);
    }

    public virtual bool CheckRedNotify(out int redCount)
    {
        redCount = addGiftCount;
        return redCount > 0;
    }
}
