namespace Render;

[Later("Map")]
public sealed class CityTeleportManager : Ins<CityTeleportManager>
{
    public void Init() { }
    public void DeInit() { }
}
