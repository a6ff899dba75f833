namespace Game.Data;

[Later("Level")]
public sealed class AutoMergeGameData
{
    public bool IsUseMerge, CanOpenAutoMerge;

    public void Dispose() { }
    public int MerageCount { get; set; }
}
