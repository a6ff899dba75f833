namespace Game.Sprite;

[Later("Board")]
public sealed class TSoldier
{
    public SpriteAnimComp? AnimComp => null;
}
