namespace Skeln.Map;

/// <summary>The renderers of an element, and its place in the cluster.</summary>
public sealed class BuildingParts
{
    readonly List<Renderer> mRenderers = [];

    /// <summary>Fired with the new state.</summary>
    public event Action<bool>? visiableChangedEvent;

    public bool isVisible { get; private set; } = true;
    public BuildingLODManager? lodManager { get; private set; }

    /// <summary>Takes what is drawn below the root, and joins the cluster. A second time it changes nothing.</summary>
    /// <returns>False for the second time.</returns>
    public bool Init(IBuildingElement element, BuildingLODManager manager, SceneObject root, bool startsVisible = true)
    {
        if (lodManager != null) return false;

        lodManager = manager;
        isVisible = startsVisible;
        mRenderers.AddRange(root.AllBelow<Renderer>());
        Enable(startsVisible);
        manager.AddCity(element);
        return true;
    }

    /// <summary>Leaves the cluster, as it was before.</summary>
    public void Uninit(IBuildingElement element)
    {
        lodManager.Alive?.RemoveCity(element);
        lodManager = null;
        isVisible = true;
        Enable(true);
        mRenderers.Clear();
        visiableChangedEvent = null;
    }

    public void SetVisible(bool visible)
    {
        if (visible == isVisible) return;

        isVisible = visible;
        Enable(visible);
        visiableChangedEvent?.Invoke(visible);
    }

    /// <summary>From now on that one is shown whenever its owner wants.</summary>
    public void FilterRenderer(Renderer renderer) => mRenderers.Remove(renderer);

    void Enable(bool enabled)
    {
        foreach (var renderer in mRenderers)
            if (renderer != null) renderer.Enabled = enabled;
    }
}

/// <summary>The circle on the ground that a building keeps free, and the main building's way to the middle of the city.</summary>
public sealed class BuildingBody
{
    LODMoveToTarget? mMoveToTarget;

    public Vector3 center { get; private set; }
    public float radius { get; private set; }
    public bool isMainBuilding => mMoveToTarget != null;
    public bool hasArrived { get; private set; }

    /// <summary>Makes it the main building. While the camera rises through that range it moves there.</summary>
    /// <param name="endPos">In the city's space.</param>
    public void SetMoveInfo(Transform building, Vector3 startPos, Vector3 endPos, Vector2 cameraHeightRange, Transform cityRootTransform)
    {
        mMoveToTarget = new(building, cityRootTransform);
        mMoveToTarget.SetMoveInfo(startPos, endPos, cameraHeightRange);
    }

    public void SetCityStartPosition(Vector3 startPos) => mMoveToTarget?.SetStartPosition(startPos);

    /// <param name="offset">Of the circle's middle, in the building's size.</param>
    /// <param name="growth">How much larger than its template the building is.</param>
    public void Update(Transform building, float templateRadius, Vector3 offset, float growth)
    {
        mMoveToTarget?.Update();
        hasArrived = mMoveToTarget != null && Utils.Same(building.Position, mMoveToTarget.worldEndPosition);
        center = building.Position + offset * building.WorldScale.X;
        radius = templateRadius * growth;
    }

    public void Clear() => mMoveToTarget = null;
}
