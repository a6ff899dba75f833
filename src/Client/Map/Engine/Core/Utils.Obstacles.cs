namespace Skeln.Map;

/// <summary>The obstacles that the layers of a map create.</summary>
public static partial class Utils
{
    /// <summary>Returns the strips along the rails.</summary>
    public static List<IObstacle> GetRailwayLayerObstacles()
    {
        if (Map.currentMap?.GetMapLayer(MapCoreDef.MAP_LAYER_NODE_RAILWAY) is not RailwayLayer rails) return [];

        return [.. rails.GetColliderOutlines().Select(outline => new ObstacleProxy(outline, default))];
    }

    /// <summary>Returns the corners of each obstacle in world space, without the offset of an <see cref="ObstacleProxy"/>.</summary>
    public static List<List<Vector3>> CreatePolygonsFromObstacles(List<IObstacle> obstacles, TemplateOutlineType type) =>
        obstacles.ConvertAll(obstacle => obstacle.GetWorldSpaceOutlineVertices(type).ToList());

    /// <summary>An obstacle with an offset. Callers must add the offset to the outline themselves.</summary>
    public sealed class ObstacleProxy(IObstacle obstacle, Vector3 offset) : IObstacle
    {
        public Vector3 offset { get; set; } = offset;
        public SceneObject? sceneObject => obstacle.sceneObject;
        public bool IsExtendable() => true;
        public bool IsSimplePolygon(TemplateOutlineType type) => obstacle.IsSimplePolygon(type);
        public List<Vector3> GetOutlineVertices(TemplateOutlineType type) => obstacle.GetOutlineVertices(type);
        public Vector3[] GetWorldSpaceOutlineVertices(TemplateOutlineType type) => obstacle.GetWorldSpaceOutlineVertices(type);
        public Rect GetOutlineBounds(TemplateOutlineType type) => obstacle.GetOutlineBounds(type);
    }
}
