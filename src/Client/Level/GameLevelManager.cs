namespace Game.Level;

[Later("Level")]
public sealed class GameLevelManager : Ins<GameLevelManager>
{
    public void Init() { }
    public void Dispose() { }
    public FightHero? Hero => null;
    public PlayerSoldier? Soldier => null;
    public GameLevel? GetLevel() => null;
}
