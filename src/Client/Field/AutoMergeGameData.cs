using Game.Level;

namespace Game.Data;

/// <summary>How long the field still merges by itself. Only the time in the field counts.</summary>
public sealed class AutoMergeGameData : SessionIns<AutoMergeGameData>
{
    /// <summary>Whether a guide shows how to merge by hand. Nobody merges by himself meanwhile.</summary>
    public bool IsUseMerge { get; set; }

    /// <summary>Whether merging by itself is off, and may be switched on.</summary>
    public bool CanOpenAutoMerge => CloseTime <= 0;

    /// <summary>In milliseconds.</summary>
    public long CloseTime { get; private set; }

    /// <summary>How often it may still be switched on without a card.</summary>
    public int MerageCount { get; set; }

    /// <summary>Lets the field merge by itself for the full time.</summary>
    public void Begin()
    {
        CloseTime = (long)MetaConfig.AutoTime * 1000;
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => PassSecond());
    }

    void PassSecond()
    {
        if (!FieldVisit.I.IsOn) return;

        CloseTime -= 1000;
        if (CanOpenAutoMerge) FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);
        EventMgr.FireEvent(TEventType.MergeTimeChange);
    }
}
