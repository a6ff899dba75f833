namespace Game.Data;

[Later("Level")]
public sealed class SpecialLevelGameData
{
    public void Init() { }
}
