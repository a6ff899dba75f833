namespace Skeln.Map;

/// <summary>Something on the map that is in the way. It has an outline for each <see cref="TemplateOutlineType"/>.</summary>
public interface IObstacle
{
    bool IsSimplePolygon(TemplateOutlineType type);

    /// <summary>Whether a margin may be laid around it.</summary>
    bool IsExtendable();

    /// <summary>In the obstacle's own space.</summary>
    List<Vector3> GetOutlineVertices(TemplateOutlineType type);

    Vector3[] GetWorldSpaceOutlineVertices(TemplateOutlineType type);

    SceneObject? sceneObject { get; }

    Rect GetOutlineBounds(TemplateOutlineType type);

    Vector3 offset { get; set; }
}
