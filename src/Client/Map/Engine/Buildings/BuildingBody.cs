namespace Skeln.Map;

/// <summary>The circle on the ground that a building occupies, and the main building's movement.</summary>
public sealed class BuildingBody
{
    LODMoveToTarget? moveToTarget;

    public Vector3 center { get; private set; }
    public float radius { get; private set; }
    public bool isMainBuilding => moveToTarget != null;
    public bool hasArrived { get; private set; }

    /// <summary>
    /// Makes this the main building, which moves from start to end while the camera rises through the given range of heights.
    /// </summary>
    /// <param name="endPos">In the city's local space.</param>
    public void SetMoveInfo(Transform building, Vector3 startPos, Vector3 endPos, Vector2 cameraHeightRange, Transform cityRootTransform)
    {
        moveToTarget = new(building, cityRootTransform);
        moveToTarget.SetMoveInfo(startPos, endPos, cameraHeightRange);
    }

    public void SetCityStartPosition(Vector3 startPos) => moveToTarget?.SetStartPosition(startPos);

    /// <param name="offset">From the building to the centre of the circle. It scales with the building.</param>
    /// <param name="growth">The building's current size relative to the one that the radius applies to.</param>
    public void Update(Transform building, float templateRadius, Vector3 offset, float growth)
    {
        moveToTarget?.Update();
        hasArrived = moveToTarget != null && Utils.IsSamePoint(building.Position, moveToTarget.worldEndPosition);
        center = building.Position + offset * building.WorldScale.X;
        radius = templateRadius * growth;
    }

    public void Clear() => moveToTarget = null;
}
