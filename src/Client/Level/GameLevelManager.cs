namespace Game.Level;

[Later("Level")]
public sealed class GameLevelManager : SessionIns<GameLevelManager>
{
    public void Init() { }
    public FightHero? Hero => null;
    public PlayerSoldier? Soldier => null;
    public GameLevel? GetLevel() => null;
}
