namespace Game.Sprite;

[Later("Level")]
public sealed class SpriteManager : Ins<SpriteManager>
{
    public void Dispose() { }
    public bool HasLivingMonster() => false;
}
