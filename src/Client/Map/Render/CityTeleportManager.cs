namespace Render;

[Later("Map")]
public sealed class CityTeleportManager : SessionIns<CityTeleportManager>
{
    public void Init() { }
    public void StartTeleport(Vector3 place, TeleportType type) => FloatTips.FloatNotOpenYet();
}
