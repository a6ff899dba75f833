namespace Game.Data;

[Later("Level")]
public sealed class MapGameData
{
    public void Dispose() { }
}
