namespace Render;

[Later("Map")]
public sealed class MapCollisionManager : Ins<MapCollisionManager>
{
    public void Init() { }
    public void DeInit() { }
}
