namespace Skeln.Map;

/// <summary>A building of a city. Its size is measured in cells of the city's grid.</summary>
public class BuildingLODControl : KeepScaleByGrid
{
    float gridSize = 1;

    /// <param name="objectGridCount">How many cells wide the building is; 0 keeps the template's width.</param>
    public void Init(BuildingLODManager lodManager, float objectGridCount, float gridSize)
    {
        if (!parts.Init(this, lodManager, SceneObject)) return;

        this.gridSize = gridSize;
        if (objectGridCount != 0) this.objectGridCount = objectGridCount;
        SetInitScale();
        UpdateBody();
    }

    protected override float GetGridSize() => gridSize;
}

/// <summary>A building that keeps its size on the screen, whatever the grid.</summary>
public class BuildingLODControl3D : KeepScaleBySize
{
    public virtual void Init(BuildingLODManager lodManager) => Init(lodManager, startsVisible: true);

    protected void Init(BuildingLODManager lodManager, bool startsVisible)
    {
        if (!parts.Init(this, lodManager, SceneObject, startsVisible)) return;

        mUseDeltaScale = true;
        SetInitScale();
        UpdateBody();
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
