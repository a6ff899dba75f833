namespace Skeln.Map;

/// <summary>A building in a city. Its size is measured in cells of the city's grid.</summary>
public class BuildingLODControl : KeepScaleByGrid
{
    float gridSize = 1;

    /// <param name="objectGridCount">The width of the building in cells; 0 to use the one from the template.</param>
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

/// <summary>A building that keeps its size on the screen, regardless of the grid.</summary>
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

/// <summary>A building on a resource spot. It has its own height limits and is hidden until its cluster shows it.</summary>
public sealed class ResourceBuildingLODControl : BuildingLODControl3D
{
    public override void Init(BuildingLODManager lodManager) => Init(lodManager, startsVisible: false);

    protected override KeepScaleConfig? GetScaleConfig() => config;
}

/// <summary>An object among the buildings that keeps its size on the ground.</summary>
public sealed class ResourceNoLODControl : Component, IResourceNoLOD
{
    const int LowestPriority = 999;

    public BuildingParts parts { get; } = new();
    public float scaledColliderRadius { get; private set; }
    public Vector3 colliderCenter { get; private set; }
    public int GetPriority() => LowestPriority;

    /// <summary>The object's current position is used from now on, even if the object moves later.</summary>
    public void Init(BuildingLODManager lodManager, float objectGridCount, float gridSize)
    {
        if (!parts.Init(this, lodManager, SceneObject)) return;

        scaledColliderRadius = objectGridCount * gridSize;
        colliderCenter = Transform.Position;
    }

    public void Uninit() => parts.Uninit(this);

    protected override void OnDestroy() => Uninit();
}
