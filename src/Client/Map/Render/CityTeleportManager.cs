namespace Render;

[Later("Map")]
public sealed class CityTeleportManager : SessionIns<CityTeleportManager>
{
    public event Action? CityMove { add { } remove { } }
    public bool IsFree => true;
    public bool IsProcessing => false;
    public Vector3 TeleportPos => default;
    public void Init() { }
    public void StartTeleport(Vector3 place, TeleportType type) => FloatTips.FloatNotOpenYet();
    public void CancelTeleport() { }
    public void FinishTeleport() { }
}
