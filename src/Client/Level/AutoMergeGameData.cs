namespace Game.Data;

[Later("Level")]
public sealed class AutoMergeGameData
{
    public void Dispose() { }
}
