namespace Skeln.Map;

/// <summary>A closed polygon on the ground.</summary>
public sealed class OutlineData(List<Vector3> vertices)
{
    public List<Vector3> outline { get; } = [.. vertices];
    public bool isSimplePolygon { get; set; } = true;
    public bool isConvex { get; set; } = true;
    public Rect bounds => outline.Count == 0 ? default : Utils.CalculateRect(outline);

    public OutlineData Clone() => new(outline) { isSimplePolygon = isSimplePolygon, isConvex = isConvex };

    public void Rotate(float degree, Vector3 center)
    {
        for (int i = 0; i < outline.Count; i++) outline[i] = center + Utils.RotateY(outline[i] - center, degree);
    }
}

/// <summary>What a thing on the map keeps free around itself: one outline for troops, one for buildings.</summary>
public sealed class TemplateOutline : Component, IObstacle
{
    const float DefaultSize = 5;

    readonly OutlineData?[] outlineData = new OutlineData?[2];

    SceneObject? IObstacle.sceneObject => SceneObject;

    /// <summary>Only kept for whoever asks.</summary>
    public Vector3 offset { get; set; }

    /// <summary>Where there is none yet, the hull of what the thing shows.</summary>
    public void Init()
    {
        foreach (var type in Enum.GetValues<TemplateOutlineType>())
            if (outlineData[(int)type] == null) ResetOutline(SceneObject, type, worldSpace: true);
    }

    /// <summary>A thing without a hull gets the ground that it covers, and one that can't be seen a square.</summary>
    public void ResetOutline(SceneObject item, TemplateOutlineType type, bool worldSpace)
    {
        var hull = ConvexHullBuilder.CreateSceneObject2DConvexHullInXZPlane([item], worldSpace);
        if (hull.Count == 0)
        {
            var ground = SceneObjectBoundsCalculator.CalculateRect(item, resetTransform: true);
            if (ground.Size == default) ground = Utils.ExpandRect(default, DefaultSize);
            hull = [ground.Min.OnGround, new(ground.Max.X, 0, ground.Y), ground.Max.OnGround, new(ground.X, 0, ground.Max.Y)];
        }

        // Clockwise.
        hull.Reverse();
        outlineData[(int)type] = new(hull);
    }

    public void SetOutlineData(OutlineData data, TemplateOutlineType type) => outlineData[(int)type] = data;
    public bool IsExtendable() => true;
    public bool IsSimplePolygon(TemplateOutlineType type) => outlineData[(int)type]?.isSimplePolygon ?? false;
    public List<Vector3> GetOutlineVertices(TemplateOutlineType type) => outlineData[(int)type]?.outline ?? [];
    public Rect GetOutlineBounds(TemplateOutlineType type) => outlineData[(int)type]?.bounds ?? default;
    public Vector3[] GetWorldSpaceOutlineVertices(TemplateOutlineType type) =>
        [.. GetOutlineVertices(type).Select(TransformToWorldPosition)];

    /// <summary>On the ground; only turns about the upright axis count.</summary>
    public Vector3 TransformToWorldPosition(Vector3 localPoint) =>
        (Utils.RotateY(localPoint * Transform.WorldScale, Transform.Rotation.Euler.Y) + Transform.Position).XZ.OnGround;

    public Vector3 TransformToLocalPosition(Vector3 worldPos) =>
        (Utils.RotateY(worldPos - Transform.Position, -Transform.Rotation.Euler.Y) / Transform.WorldScale).XZ.OnGround;
}
