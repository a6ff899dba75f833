namespace Skeln.Map;

/// <summary>Decides which buildings are visible: of two that overlap, one is hidden.</summary>
partial class BuildingLODManager
{
    /// <summary>From this camera height on, only main buildings are visible.</summary>
    static float cityOpenCameraHeight;

    /// <summary>Up to this camera height, buildings that overlap aren't hidden.</summary>
    static float cityCollapseCameraHeight;

    protected static bool IsOpen => MapCameraMgr.currentCameraHeight >= cityOpenCameraHeight;
    protected static bool IsCollapsed => MapCameraMgr.currentCameraHeight <= cityCollapseCameraHeight + Tolerance;

    /// <summary>Sets the range of camera heights in which buildings are hidden one by one. It applies to all clusters.</summary>
    static void SetAllHeights(Vector2 range)
    {
        cityCollapseCameraHeight = range.X;
        cityOpenCameraHeight = range.Y;
    }

    protected virtual void CheckCityCollision()
    {
        if (IsOpen)
        {
            ShowOnlyMainBuildings(mAllObjects);
        }
        else if (IsCollapsed)
        {
            ShowAll();
        }
        else
        {
            foreach (var element in mAllObjects) ResolveOverlaps(element);
        }
    }

    protected void ShowAll()
    {
        foreach (var element in mAllObjects) element.SetVisible(true);
    }

    /// <summary>
    /// Of the element and each visible one that it overlaps, hides the one with the higher priority number; if they are equal, the element.
    /// A hidden element doesn't hide others, and doesn't reappear if the camera's last move was upwards.
    /// </summary>
    protected void ResolveOverlaps(IBuildingElement element)
    {
        bool isHidden = false;
        foreach (var other in mAllObjects)
        {
            if (other == element || !IsObjectHit(element, other)) continue;

            OnTouched(other);
            if (!other.isVisible) continue;

            if (element.GetPriority() >= other.GetPriority())
            {
                element.SetVisible(false);
                isHidden = true;
            }
            else if (element.isVisible)
            {
                other.SetVisible(false);
            }
        }

        bool hasRisen = MapCameraMgr.currentCameraHeight > MapCameraMgr.lastCameraHeight;
        if (!isHidden && !hasRisen) element.SetVisible(true);
    }

    protected virtual void OnTouched(IBuildingElement other) { }

    protected virtual bool IsObjectHit(IBuildingElement a, IBuildingElement b)
    {
        if (a is IBuilding first && b is IBuilding second)
            return IsHit(first.colliderCenter, first.scaledColliderRadius, second.colliderCenter, second.scaledColliderRadius);

        return IsWallHit(a, b) || IsWallHit(b, a);
    }

    /// <summary>Circles that just touch count as a hit. A circle with radius 0 never hits anything.</summary>
    protected static bool IsHit(Vector3 center0, float radius0, Vector3 center1, float radius1) =>
        radius0 != 0 && radius1 != 0 && Vector3.DistanceSquared(center0, center1) <= (radius0 + radius1) * (radius0 + radius1);

    /// <summary>Also returns false if the first element isn't the wall or the second isn't a building.</summary>
    static bool IsWallHit(IBuildingElement first, IBuildingElement second)
    {
        if ((first as CityWall).Alive is not { } wall || second is not IBuilding building) return false;

        // With this setting, the wall and the main building don't hide each other before the building has arrived.
        bool isOnItsWay = building.isMainBuilding && MapModule.hideWallWhenMainBuildingAtFinalPosition && !building.isAtFinalPosition;
        return !isOnItsWay && wall.IsCollideWithCircle(building.colliderCenter, building.scaledColliderRadius);
    }

    static void ShowOnlyMainBuildings(List<IBuildingElement> elements)
    {
        foreach (var element in elements) element.SetVisible(element.isMainBuilding);
    }
}
