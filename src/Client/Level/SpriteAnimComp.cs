namespace Game.Sprite;

[Later("Board")]
public sealed class SpriteAnimComp
{
    public void PlayPromptAnim() { }
    public void StopPromapAnim(Map.MapLand.MapLandInfo land) { }
}
