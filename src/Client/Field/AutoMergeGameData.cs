using Game.Level;

namespace Game.Data;

/// <summary>Remaining time of automatic merging. It only runs while the player is in the merge field.</summary>
public sealed class AutoMergeGameData : SessionIns<AutoMergeGameData>
{
    /// <summary>Pauses automatic merging while a guide teaches the player to merge by hand.</summary>
    public bool IsUseMerge { get; set; }

    /// <summary>Whether automatic merging is off, so that it can be switched on.</summary>
    public bool CanOpenAutoMerge => CloseTime <= 0;

    /// <summary>In milliseconds.</summary>
    public long CloseTime { get; private set; }

    /// <summary>How many more times it can be switched on without a month card.</summary>
    public int MerageCount { get; set; }

    /// <summary>Starts automatic merging for its full duration.</summary>
    public void Begin()
    {
        CloseTime = (long)MetaConfig.AutoTime * 1000;
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => OnSecond());
    }

    void OnSecond()
    {
        if (!FieldVisit.I.IsOn) return;

        CloseTime -= 1000;
        if (CanOpenAutoMerge) FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);
        EventMgr.FireEvent(TEventType.MergeTimeChange);
    }
}
