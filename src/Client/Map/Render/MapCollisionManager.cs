namespace Render;

[Later("Map")]
public sealed class MapCollisionManager : SessionIns<MapCollisionManager>
{
    public void Init() { }
}
