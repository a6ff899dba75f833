namespace Skeln.Map;

/// <summary>One of the things that stand together as a town or a mine. Of two that touch, one is hidden.</summary>
public interface IBuildingElement
{
    /// <summary>Its renderers, which come and go together.</summary>
    BuildingParts parts { get; }

    /// <summary>When two buildings touch, the one with the higher number gives way.</summary>
    int GetPriority();

    bool isVisible => parts.isVisible;

    /// <summary>The one that is left when the camera is high.</summary>
    bool isMainBuilding => false;

    /// <summary>The main building has arrived in the middle.</summary>
    bool isAtFinalPosition => true;

    /// <summary>Above this height of the camera it grows no more.</summary>
    float upperHeight => 0;

    /// <summary>The height of the camera from which on the building grows.</summary>
    float lowerHeight => 0;

    void SetVisible(bool visible) => parts.SetVisible(visible);

    /// <summary>Adapts size and place to the camera's height.</summary>
    void UpdateCity() { }

    /// <summary>Leaves its cluster, and may join another one.</summary>
    void Uninit();
}

/// <summary>An element that grows on the ground while the camera rises.</summary>
public interface IBuilding : IBuildingElement
{
    event Action<float, bool>? PassUpperHeightLimitEvent, PassLowerHeightLimitEvent;

    BuildingBody body { get; }

    /// <summary>The radius of the circle that it takes up now.</summary>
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
