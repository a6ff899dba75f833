namespace Skeln.Map;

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
