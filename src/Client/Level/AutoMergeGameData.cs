namespace Game.Data;

[Later("Level")]
public sealed class AutoMergeGameData : SessionIns<AutoMergeGameData>
{
    public bool IsUseMerge, CanOpenAutoMerge;

    public int MerageCount { get; set; }
}
