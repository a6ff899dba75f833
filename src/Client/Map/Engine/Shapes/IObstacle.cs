namespace Skeln.Map;

/// <summary>An obstacle on the map. It can have an outline for each <see cref="TemplateOutlineType"/>.</summary>
public interface IObstacle
{
    bool IsSimplePolygon(TemplateOutlineType type);

    /// <summary>Whether a margin may be added around it.</summary>
    bool IsExtendable();

    /// <summary>In the obstacle's local space.</summary>
    List<Vector3> GetOutlineVertices(TemplateOutlineType type);

    Vector3[] GetWorldSpaceOutlineVertices(TemplateOutlineType type);

    SceneObject? sceneObject { get; }

    Rect GetOutlineBounds(TemplateOutlineType type);

    Vector3 offset { get; set; }
}
