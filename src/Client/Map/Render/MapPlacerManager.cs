namespace Render;

[Later("Map")]
public sealed class MapPlacerManager : Ins<MapPlacerManager>
{
    public void Init() { }
    public void DeInit() { }
}
