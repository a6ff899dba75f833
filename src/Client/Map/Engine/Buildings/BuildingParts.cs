namespace Skeln.Map;

/// <summary>The renderers of an element, and its place in the cluster.</summary>
public sealed class BuildingParts
{
    readonly List<Renderer> renderers = [];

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
        renderers.AddRange(root.AllBelow<Renderer>());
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
        renderers.Clear();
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
    public void FilterRenderer(Renderer renderer) => renderers.Remove(renderer);

    void Enable(bool enabled)
    {
        foreach (var renderer in renderers)
            if (renderer != null) renderer.Enabled = enabled;
    }
}

/// <summary>The circle on the ground that a building keeps free, and the main building's way to the middle of the city.</summary>
public sealed class BuildingBody
{
    LODMoveToTarget? moveToTarget;

    public Vector3 center { get; private set; }
    public float radius { get; private set; }
    public bool isMainBuilding => moveToTarget != null;
    public bool hasArrived { get; private set; }

    /// <summary>Makes it the main building. While the camera rises through that range it moves there.</summary>
    /// <param name="endPos">In the city's space.</param>
    public void SetMoveInfo(Transform building, Vector3 startPos, Vector3 endPos, Vector2 cameraHeightRange, Transform cityRootTransform)
    {
        moveToTarget = new(building, cityRootTransform);
        moveToTarget.SetMoveInfo(startPos, endPos, cameraHeightRange);
    }

    public void SetCityStartPosition(Vector3 startPos) => moveToTarget?.SetStartPosition(startPos);

    /// <param name="offset">Of the circle's middle, in the building's size.</param>
    /// <param name="growth">How much larger than its template the building is.</param>
    public void Update(Transform building, float templateRadius, Vector3 offset, float growth)
    {
        moveToTarget?.Update();
        hasArrived = moveToTarget != null && Utils.Same(building.Position, moveToTarget.worldEndPosition);
        center = building.Position + offset * building.WorldScale.X;
        radius = templateRadius * growth;
    }

    public void Clear() => moveToTarget = null;
}
