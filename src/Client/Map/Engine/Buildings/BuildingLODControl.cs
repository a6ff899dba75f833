namespace Skeln.Map;

/// <summary>A building of a city. Its size is measured in cells of the city's grid.</summary>
public class BuildingLODControl : KeepScaleByGrid, IBuilding
{
    /// <summary>The radius of the circle that it keeps free.</summary>
    public float colliderRadius;

    /// <summary>How much larger that radius is at the upper limit.</summary>
    public float increasedColliderRadius;

    public Vector3 colliderOffset;

    /// <summary>When two buildings touch, the one with the higher number gives way.</summary>
    public int hidePriority;

    float gridSize = 1;

    public BuildingParts parts { get; } = new();
    public BuildingBody body { get; } = new();
    public int GetPriority() => hidePriority;

    /// <param name="objectGridCount">How many cells wide the building is; 0 keeps the template's width.</param>
    public void Init(BuildingLODManager lodManager, float objectGridCount, float gridSize)
    {
        if (!parts.Init(this, lodManager, SceneObject)) return;

        this.gridSize = gridSize;
        if (objectGridCount != 0) this.objectGridCount = objectGridCount;
        SetInitScale();
        UpdateBody();
    }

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

    protected override float GetGridSize() => gridSize;
    protected override void OnDestroy() => Uninit();

    void UpdateBody()
    {
        float radius = colliderRadius + ShareAt(WorldCameraHeight) * increasedColliderRadius;
        body.Update(Transform, radius, colliderOffset, CurrentGrowth);
    }
}

/// <summary>A building that keeps its size on the screen, whatever the grid.</summary>
public class BuildingLODControl3D : KeepScaleBySize, IBuilding
{
    /// <inheritdoc cref="BuildingLODControl.colliderRadius"/>
    public float colliderRadius;

    /// <inheritdoc cref="BuildingLODControl.increasedColliderRadius"/>
    public float increasedColliderRadius;

    public Vector3 colliderOffset;

    /// <inheritdoc cref="BuildingLODControl.hidePriority"/>
    public int hidePriority;

    public BuildingParts parts { get; } = new();
    public BuildingBody body { get; } = new();
    public int GetPriority() => hidePriority;

    public virtual void Init(BuildingLODManager lodManager) => Init(lodManager, startsVisible: true);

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

    protected void Init(BuildingLODManager lodManager, bool startsVisible)
    {
        if (!parts.Init(this, lodManager, SceneObject, startsVisible)) return;

        mUseDeltaScale = true;
        SetInitScale();
        UpdateBody();
    }

    protected override void OnDestroy() => Uninit();

    void UpdateBody()
    {
        float radius = colliderRadius + ShareAt(WorldCameraHeight) * increasedColliderRadius;
        body.Update(Transform, radius, colliderOffset, CurrentGrowth);
    }
}

/// <summary>A building of a resource spot. It has height limits of its own, and is hidden until its cluster shows it.</summary>
public sealed class ResourceBuildingLODControl : BuildingLODControl3D
{
    public override void Init(BuildingLODManager lodManager) => Init(lodManager, startsVisible: false);

    protected override KeepScaleConfig? GetScaleConfig() => config;
}

/// <summary>Something among the buildings that keeps its size on the ground, and gives way to all of them.</summary>
public sealed class ResourceNoLODControl : Component, IResourceNoLOD
{
    const int GivesWayToAll = 999;

    public BuildingParts parts { get; } = new();
    public float scaledColliderRadius { get; private set; }
    public Vector3 colliderCenter { get; private set; }
    public int GetPriority() => GivesWayToAll;

    /// <summary>The place that the object has now counts for good.</summary>
    public void Init(BuildingLODManager lodManager, float objectGridCount, float gridSize)
    {
        if (!parts.Init(this, lodManager, SceneObject)) return;

        scaledColliderRadius = objectGridCount * gridSize;
        colliderCenter = Transform.Position;
    }

    public void Uninit() => parts.Uninit(this);

    protected override void OnDestroy() => Uninit();
}
