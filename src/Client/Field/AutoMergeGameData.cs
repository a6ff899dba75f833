namespace Game.Data;

/// <summary>How long the field still merges by itself. Only the time in the field counts.</summary>
public sealed class AutoMergeGameData : SessionIns<AutoMergeGameData>
{
    /// <summary>Whether a pair is being merged.</summary>
    public bool IsUseMerge { get; set; }

    /// <summary>Whether merging by itself is off, and may be switched on.</summary>
    public bool CanOpenAutoMerge { get; set; } = true;

    /// <summary>In milliseconds.</summary>
    public long CloseTime { get; set; }

    /// <summary>How often it may still be switched on without a card.</summary>
    public int MerageCount { get; set; }
}
