namespace Game.Data;

[Later("Level")]
public sealed class SpecialLevelGameData
{
    public void Init() { }
    public int CurrLevel => 0;
    public int NextLevel => 0;
}
