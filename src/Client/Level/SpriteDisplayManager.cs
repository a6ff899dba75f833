namespace Game.Sprite;

[Later("Board")]
public sealed class SpriteDisplayManager : SessionIns<SpriteDisplayManager>
{
    public void PlayEvoUpEffect() { }
    public List<int> ShowDisplayType { get; } = [];
}
