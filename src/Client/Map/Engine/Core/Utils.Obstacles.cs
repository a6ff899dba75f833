namespace Skeln.Map;

/// <summary>What the layers of a map keep free.</summary>
public static partial class Utils
{
    /// <summary>The strips along the rails.</summary>
    public static List<IObstacle> GetRailwayLayerObstacles()
    {
        if (Map.currentMap?.GetMapLayer(MapCoreDef.MAP_LAYER_NODE_RAILWAY) is not RailwayLayer rails) return [];

        return [.. rails.GetColliderOutlines().Select(outline => new ObstacleProxy(outline, default))];
    }

    /// <summary>The corners of each obstacle in the world, without the offset of an <see cref="ObstacleProxy"/>.</summary>
    public static List<List<Vector3>> CreatePolygonsFromObstacles(List<IObstacle> obstacles, TemplateOutlineType type) =>
        obstacles.ConvertAll(obstacle => obstacle.GetWorldSpaceOutlineVertices(type).ToList());

    /// <summary>An obstacle with an offset, which whoever asks for its outline has to add.</summary>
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
