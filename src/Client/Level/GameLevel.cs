namespace Game.Level;

[Later("Level")]
public sealed class GameLevel
{
    public void UpdateMonsterInfo(Data.PropTypeEnum kind) { }
}
