namespace Skeln.Map;

/// <summary>An element of a cluster, such as a building or the wall of a city.</summary>
public interface IBuildingElement
{
    /// <summary>The renderers of the element, which are shown and hidden together.</summary>
    BuildingParts parts { get; }

    /// <summary>When a building touches another element, the one with the higher number is hidden.</summary>
    int GetPriority();

    bool isVisible => parts.isVisible;

    /// <summary>Whether this is the only element that stays visible when the camera is high.</summary>
    bool isMainBuilding => false;

    /// <summary>Whether the main building has reached its final position. False for other buildings, true for all other elements.</summary>
    bool isAtFinalPosition => true;

    /// <summary>The camera height at which the element stops growing.</summary>
    float upperHeight => 0;

    /// <summary>The camera height at which the element starts growing.</summary>
    float lowerHeight => 0;

    void SetVisible(bool visible) => parts.SetVisible(visible);

    /// <summary>Adapts the element's size and position to the camera height.</summary>
    void UpdateCity() { }

    /// <summary>Removes the element from its cluster. Afterwards it may join another one.</summary>
    void Uninit();
}

/// <summary>An element that grows on the ground while the camera rises.</summary>
public interface IBuilding : IBuildingElement
{
    /// <inheritdoc cref="KeepScale.PassUpperHeightLimitEvent"/>
    event Action<float, bool>? PassUpperHeightLimitEvent, PassLowerHeightLimitEvent;

    BuildingBody body { get; }

    /// <summary>The radius of the circle that the building occupies at its current size.</summary>
    float scaledColliderRadius => body.radius;

    Vector3 colliderCenter => body.center;
    bool IBuildingElement.isMainBuilding => body.isMainBuilding;
    bool IBuildingElement.isAtFinalPosition => body.hasArrived;
    Vector2 GetCameraHeightRange();
    float GetMaxCameraHeightWhenCityIsInCenter();
}

/// <summary>An element that keeps its size on the ground.</summary>
public interface IResourceNoLOD : IBuildingElement
{
    float scaledColliderRadius { get; }
    Vector3 colliderCenter { get; }
}
