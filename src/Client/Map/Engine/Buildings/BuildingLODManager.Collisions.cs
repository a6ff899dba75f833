namespace Skeln.Map;

/// <summary>Which buildings are seen: of two that touch, one is hidden.</summary>
partial class BuildingLODManager
{
    /// <summary>The height of the camera from which on only main buildings are seen.</summary>
    static float cityOpenCameraHeight;

    /// <summary>Up to this height all buildings are seen.</summary>
    static float cityCollapseCameraHeight;

    protected static bool IsOpen => MapCameraMgr.currentCameraHeight >= cityOpenCameraHeight;
    protected static bool IsCollapsed => MapCameraMgr.currentCameraHeight <= cityCollapseCameraHeight + Tolerance;

    /// <summary>Says for all clusters between which heights of the camera buildings are hidden one by one.</summary>
    static void SetHeightsOfAll(Vector2 range)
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
            foreach (var element in mAllObjects) Resolve(element);
        }
    }

    protected void ShowAll()
    {
        foreach (var element in mAllObjects) element.SetVisible(true);
    }

    /// <summary>
    /// Hides the element if it touches one that it has to give way to, else those that it touches. While the camera rises, nothing that was
    /// hidden comes back.
    /// </summary>
    protected void Resolve(IBuildingElement element)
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

        bool isRising = MapCameraMgr.currentCameraHeight > MapCameraMgr.lastCameraHeight;
        if (!isHidden && !isRising) element.SetVisible(true);
    }

    protected virtual void OnTouched(IBuildingElement other) { }

    protected virtual bool IsObjectHit(IBuildingElement a, IBuildingElement b)
    {
        if (a is IBuilding first && b is IBuilding second)
            return IsHit(first.colliderCenter, first.scaledColliderRadius, second.colliderCenter, second.scaledColliderRadius);

        return IsWallHit(a, b) || IsWallHit(b, a);
    }

    /// <summary>Touching counts; what has no size touches nothing.</summary>
    protected static bool IsHit(Vector3 center0, float radius0, Vector3 center1, float radius1) =>
        radius0 != 0 && radius1 != 0 && Vector3.DistanceSquared(center0, center1) <= (radius0 + radius1) * (radius0 + radius1);

    /// <summary>False also when the first isn't the wall, or the second no building.</summary>
    static bool IsWallHit(IBuildingElement first, IBuildingElement second)
    {
        if ((first as CityWall).Alive is not { } wall || second is not IBuilding building) return false;

        // The main building crosses the wall's middle on its way.
        bool isOnItsWay = building.isMainBuilding && MapModule.hideWallWhenMainBuildingAtFinalPosition && !building.isAtFinalPosition;
        return !isOnItsWay && wall.IsCollideWithCircle(building.colliderCenter, building.scaledColliderRadius);
    }

    static void ShowOnlyMainBuildings(List<IBuildingElement> elements)
    {
        foreach (var element in elements) element.SetVisible(element.isMainBuilding);
    }
}
