namespace Game.Sprite;

[Later("Level")]
public sealed class SpriteManager : SessionIns<SpriteManager>
{
    public bool HasLivingMonster() => false;
}
