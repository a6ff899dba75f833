namespace Render;

[Later("Map")]
public sealed class MapPlacerManager : SessionIns<MapPlacerManager>
{
    public void Init() { }
}
