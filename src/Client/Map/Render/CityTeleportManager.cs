namespace Render;

[Later("Map")]
public sealed class CityTeleportManager : SessionIns<CityTeleportManager>
{
    public void Init() { }
}
