using Game.Level;

namespace Game.Data;

/// <summary>Remaining time of automatic merging. It only runs while the player is in the merge field.</summary>
public sealed class AutoMergeGameData : SessionIns<AutoMergeGameData>
{
    /// <summary>Whether automatic merging is paused because a guide demonstrates a drag.</summary>
    public bool IsUseMerge { get; set; }

    /// <summary>Whether automatic merging is off.</summary>
    public bool CanOpenAutoMerge => CloseTime <= 0;

    /// <summary>The remaining time in milliseconds.</summary>
    public long CloseTime { get; private set; }

    /// <summary>The number in the server's last answer to a start of automatic merging. Nothing uses it.</summary>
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
