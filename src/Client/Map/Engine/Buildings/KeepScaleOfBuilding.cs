namespace Skeln.Map;

/// <summary>
/// Keeps the size of what may be a building. Once it has joined a cluster it comes and goes with the others there, and keeps a circle free.
/// </summary>
public abstract class KeepScaleOfBuilding : KeepScale, IBuilding
{
    /// <summary>The radius of the circle that it keeps free.</summary>
    public float colliderRadius;

    /// <summary>How much larger that radius is at the height of the camera from which on it grows no more.</summary>
    public float increasedColliderRadius;

    public Vector3 colliderOffset;

    /// <summary>When two buildings touch, the one with the higher number gives way.</summary>
    public int hidePriority;

    public BuildingParts parts { get; } = new();
    public BuildingBody body { get; } = new();
    public int GetPriority() => hidePriority;

    public void Uninit()
    {
        parts.Uninit(this);
        body.Clear();
        ForgetHeight();
    }

    public void UpdateCity()
    {
        UpdateScaleImpl();
        UpdateBody();
    }

    protected override void OnDestroy() => Uninit();

    protected void UpdateBody()
    {
        float radius = colliderRadius + ShareAt(WorldCameraHeight) * increasedColliderRadius;
        body.Update(Transform, radius, colliderOffset, CurrentGrowth);
    }
}
