namespace Skeln.Map;

/// <summary>
/// Keeps the size of an object that can be a building. In a cluster, it occupies a circle and can be hidden when other buildings touch it.
/// </summary>
public abstract class KeepScaleOfBuilding : KeepScale, IBuilding
{
    /// <summary>The radius of the circle that the object occupies, before the object grows.</summary>
    public float colliderRadius;

    /// <summary>Added to <see cref="colliderRadius"/> at the camera height where the object stops growing. 0 in the game.</summary>
    public float increasedColliderRadius;

    public Vector3 colliderOffset;

    /// <summary>When two buildings touch, the one with the higher number is hidden.</summary>
    public int hidePriority;

    public BuildingParts parts { get; } = new();
    public BuildingBody body { get; } = new();
    public int GetPriority() => hidePriority;

    public void Uninit()
    {
        parts.Uninit(this);
        body.Clear();
        InvalidateHeight();
    }

    public void UpdateCity()
    {
        UpdateScaleImpl();
        UpdateBody();
    }

    protected override void OnDestroy() => Uninit();

    protected void UpdateBody()
    {
        float radius = colliderRadius + NormalizeHeight(WorldCameraHeight) * increasedColliderRadius;
        body.Update(Transform, radius, colliderOffset, CurrentScaleFactor);
    }
}
