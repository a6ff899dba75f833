namespace Game.Sprite;

[Later("Board")]
public sealed class SpriteData
{
    public long Id => 0;
    public int SpriteId => 0;
    public Map.MapLand.MapLandInfo? MapLandInfo { get; set; }
}
