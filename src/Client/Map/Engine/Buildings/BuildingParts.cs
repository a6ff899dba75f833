namespace Skeln.Map;

/// <summary>The renderers of an element, and its place in the cluster.</summary>
public sealed class BuildingParts
{
    readonly List<Renderer> renderers = [];

    /// <summary>Fired with the new state.</summary>
    public event Action<bool>? visiableChangedEvent;

    public bool isVisible { get; private set; } = true;
    public BuildingLODManager? lodManager { get; private set; }

    /// <summary>Takes all renderers below the root, and lets the element join the cluster.</summary>
    /// <returns>False if it had joined one already; then nothing changes.</returns>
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

    /// <summary>Lets the element leave its cluster, and shows all of it again.</summary>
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

    /// <summary>Leaves that renderer to its owner: it no longer comes and goes with the others.</summary>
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

    /// <summary>Makes it the main building, which moves from start to end while the camera rises through that range.</summary>
    /// <param name="endPos">In the city's space.</param>
    public void SetMoveInfo(Transform building, Vector3 startPos, Vector3 endPos, Vector2 cameraHeightRange, Transform cityRootTransform)
    {
        moveToTarget = new(building, cityRootTransform);
        moveToTarget.SetMoveInfo(startPos, endPos, cameraHeightRange);
    }

    public void SetCityStartPosition(Vector3 startPos) => moveToTarget?.SetStartPosition(startPos);

    /// <param name="offset">The way from the building to the middle of the circle. It grows with the building.</param>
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
