/*
 * Turns each strip into a scene object with a rectangular outline, registered as an obstacle both
 * for navigation and for placing objects. The strips collect in a list, from which Show builds a
 * single mesh for display. Showing and hiding affect that mesh alone; the outlines stay in place.
 */
namespace Skeln.Map;

/// <summary>The strips of ground that are kept free for rails.</summary>
sealed class RailColliders
{
    static readonly Color color = new(1, .2f, .2f, .5f);

    readonly List<TemplateOutline> strips = [];
    readonly BigMeshViewer viewer = new();

    public IReadOnlyList<TemplateOutline> Strips => strips;
    public bool AreShown => viewer.active;

    /// <summary>Adds a strip that runs outwards from a position. Its length is limited to half the width of the map.</summary>
    public TemplateOutline Add(SceneObject? parent, Vector3 center, float angle, float length, float width)
    {
        var rail = new SceneObject($"Rail {strips.Count}", parent);
        rail.Transform.Position = center;
        rail.Transform.Rotation = Quaternion.FromEuler(new(0, angle, 0));

        float clampedLength = Math.Min(length, Map.currentMap!.mapWidth / 2);
        float side = width / 2;
        // The corners are local to the rail object: the strip starts at its origin, runs along its
        // x axis and is centred on z. They go round the rectangle, an order that the triangles in
        // Show rely on.
        var ground = new OutlineData([new(0, 0, -side), new(clampedLength, 0, -side), new(clampedLength, 0, side), new(0, 0, side)]);
        var outline = rail.Add<TemplateOutline>();
        outline.SetOutlineData(ground, TemplateOutlineType.NavMeshObstacle);
        // Cloned so that the two outline types don't share one OutlineData instance.
        outline.SetOutlineData(ground.Clone(), TemplateOutlineType.ObjectPlacementObstacle);
        strips.Add(outline);
        return outline;
    }

    /// <summary>Shows all current strips.</summary>
    public void Show(SceneObject? parent)
    {
        Vector3[] corners =
        [
            .. strips.SelectMany(strip => strip.GetWorldSpaceOutlineVertices(TemplateOutlineType.ObjectPlacementObstacle)),
        ];
        // Each strip contributes exactly four corners, so strip 1 starts at corner 4 and gives the
        // triangles 4, 6, 5 and 4, 7, 6.
        int[] triangles = [.. Enumerable.Range(0, corners.Length / 4).SelectMany(strip => TrianglesFrom(4 * strip))];
        viewer.Create(parent, "Rail colliders", corners, triangles, color);

        static int[] TrianglesFrom(int corner) => [corner, corner + 2, corner + 1, corner, corner + 3, corner + 2];
    }

    public void Hide() => viewer.active = false;

    public void OnDestroy() => viewer.OnDestroy();
}
