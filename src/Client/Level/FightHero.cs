namespace Game.Level;

[Later("Level")]
public sealed class FightHero
{
    public void RemoveHeroTry(int heroId) { }
}
