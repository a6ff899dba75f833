namespace Game.Level;

[Later("Level")]
public sealed class FightHero
{
    public void RemoveHeroTry(int heroId) { }
    public void CreatTemporaryHero(int heroId, bool addOrDestroy) { }
    public void UpdateSpeed() { }
}
