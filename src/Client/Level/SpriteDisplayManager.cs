namespace Game.Sprite;

[Later("Board")]
public sealed class SpriteDisplayManager : Ins<SpriteDisplayManager>
{
    public void PlayEvoUpEffect() { }
    public List<int> ShowDisplayType { get; } = [];
}
