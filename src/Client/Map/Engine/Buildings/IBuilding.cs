namespace Skeln.Map;

/// <summary>One of the things that stand together as a town or a mine. Of two that touch, one is hidden.</summary>
public interface IBuildingElement
{
    /// <summary>The building's renderers, which come and go together.</summary>
    BuildingParts parts { get; }

    /// <summary>When two buildings touch, the one with the higher number gives way.</summary>
    int GetPriority();

    bool isVisible => parts.isVisible;

    /// <summary>Whether this element alone stays in sight when the camera is high.</summary>
    bool isMainBuilding => false;

    /// <summary>False while the main building is still on its way to the middle of the town.</summary>
    bool isAtFinalPosition => true;

    /// <summary>The height of the camera at which the element stops growing.</summary>
    float upperHeight => 0;

    /// <summary>The height of the camera at which the element begins to grow.</summary>
    float lowerHeight => 0;

    void SetVisible(bool visible) => parts.SetVisible(visible);

    /// <summary>Adapts the element's size and place to the camera's height.</summary>
    void UpdateCity() { }

    /// <summary>Takes the element out of its cluster. It may join another one.</summary>
    void Uninit();
}

/// <summary>An element that grows on the ground while the camera rises.</summary>
public interface IBuilding : IBuildingElement
{
    /// <inheritdoc cref="KeepScale.PassUpperHeightLimitEvent"/>
    event Action<float, bool>? PassUpperHeightLimitEvent, PassLowerHeightLimitEvent;

    BuildingBody body { get; }

    /// <summary>The radius of the circle that the building takes up at its present size.</summary>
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
