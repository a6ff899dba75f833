namespace Game.Data;

[Later("Level")]
public sealed class LevelGameData
{
    public Action<int, int>? OnCurLevelChanged;

    public int CurrGameLevel { get; set; }
    public bool CanToDoByGameLevel(int level, bool forceCurlevel) => CurrGameLevel >= level;
    public void Dispose() { }
}
