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
        for (int i = 0; i < outline.Count; i++)
            outline[i] = center + Utils.RotateY(outline[i] - center, degree);
    }
}

/// <summary>The ground that an object on the map keeps free, with an outline for troops and one for buildings.</summary>
public sealed class TemplateOutline : Component, IObstacle
{
    const float DefaultRadius = 2.5f;
    const float Tolerance = .001f;

    /// <summary>Whether the outlines may be kept within <see cref="range"/>.</summary>
    public bool hasRange;

    /// <summary>On the ground, in the space of the topmost object above this one.</summary>
    public Rect range = Rect.Between(new(-90), new(90));

    readonly OutlineData?[] outlineData = new OutlineData?[2];

    SceneObject? IObstacle.sceneObject => SceneObject;

    public Vector3 offset { get; set; }

    /// <summary>Makes missing outlines from the hull of all that the object shows.</summary>
    public void Init()
    {
        foreach (var type in Enum.GetValues<TemplateOutlineType>())
            if (outlineData[(int)type] == null) ResetOutline(SceneObject, type, worldSpace: true);
    }

    /// <summary>Lays both outlines around all of these objects, wherever they stand.</summary>
    public void CreateFrom(IReadOnlyList<SceneObject> things)
    {
        foreach (var type in Enum.GetValues<TemplateOutlineType>())
            SurroundAll(things, type, worldSpace: true);
    }

    /// <param name="worldSpace">If false, the parts count as if none were moved, turned or scaled.</param>
    public void ResetOutline(SceneObject item, TemplateOutlineType type, bool worldSpace) => SurroundAll([item], type, worldSpace);

    /// <summary>Moves corners beyond the range to its rim. Does nothing without a range.</summary>
    public void ClampToBorder()
    {
        foreach (var data in outlineData)
        {
            if (data == null) continue;

            for (int i = 0; i < data.outline.Count; i++) data.outline[i] = ClampPosition(data.outline[i]);
        }
    }

    /// <summary>The nearest place that the range allows.</summary>
    public Vector3 ClampPosition(Vector3 localPos)
    {
        if (!hasRange) return localPos;

        var root = Utils.GetRootTransform(Transform);
        var place = root.ToLocal(Transform.ToWorld(localPos));
        var allowed = Vector2.Clamp(place.XZ, range.Min, range.Max);
        return Transform.ToLocal(root.ToWorld(new(allowed.X, place.Y, allowed.Y)));
    }

    /// <summary>Whether an outline lies in that area of the world. Rounding errors are tolerated.</summary>
    public bool IsInValidRange(Rect area, TemplateOutlineType type)
    {
        var allowed = Utils.ExpandRect(area, 2 * Tolerance);
        return Array.TrueForAll(GetWorldSpaceOutlineVertices(type), corner => allowed.Contains(corner.XZ));
    }

    public void SetOutlineData(OutlineData data, TemplateOutlineType type) => outlineData[(int)type] = data;
    public bool IsExtendable() => true;
    public bool IsSimplePolygon(TemplateOutlineType type) => outlineData[(int)type]?.isSimplePolygon ?? false;
    public List<Vector3> GetOutlineVertices(TemplateOutlineType type) => outlineData[(int)type]?.outline ?? [];
    public Rect GetOutlineBounds(TemplateOutlineType type) => outlineData[(int)type]?.bounds ?? default;

    public Vector3[] GetWorldSpaceOutlineVertices(TemplateOutlineType type) =>
        [.. GetOutlineVertices(type).Select(TransformToWorldPosition)];

    /// <summary>The place on the ground. Only rotations about the upright axis count.</summary>
    public Vector3 TransformToWorldPosition(Vector3 localPoint) =>
        (Utils.RotateY(localPoint * Transform.WorldScale, Transform.Rotation.Euler.Y) + Transform.Position).XZ.OnGround;

    public Vector3 TransformToLocalPosition(Vector3 worldPos) =>
        (Utils.RotateY(worldPos - Transform.Position, -Transform.Rotation.Euler.Y) / Transform.WorldScale).XZ.OnGround;

    /// <summary>Makes an outline from the hull of all objects. Without a hull it takes the ground below the first.</summary>
    void SurroundAll(IReadOnlyList<SceneObject> things, TemplateOutlineType type, bool worldSpace)
    {
        var hull = ConvexHullBuilder.CreateSceneObject2DConvexHullInXZPlane(things, worldSpace);
        if (hull.Count == 0) hull = GroundBelow(things[0], worldSpace);
        if (worldSpace) hull = hull.ConvertAll(TransformToLocalPosition);

        // Outlines go clockwise.
        hull.Reverse();
        outlineData[(int)type] = new(hull);
    }

    /// <summary>The corners of the ground that an object covers; of a square if it covers none.</summary>
    static List<Vector3> GroundBelow(SceneObject thing, bool worldSpace)
    {
        var middle = worldSpace ? thing.Transform.Position : default;
        var ground = SceneObjectBoundsCalculator.CalculateRect(thing, resetTransform: !worldSpace);
        if (ground.Size == default) ground = Utils.SquareAround(middle.X, middle.Z, DefaultRadius);
        return
        [
            ground.Min.OnGround,
            new(ground.Max.X, 0, ground.Y),
            ground.Max.OnGround,
            new(ground.X, 0, ground.Max.Y),
        ];
    }
}

/// <summary>A thing has two outlines.</summary>
public enum TemplateOutlineType
{
    /// <summary>Troops go round this one.</summary>
    NavMeshObstacle,

    /// <summary>Nothing may be built within this one.</summary>
    ObjectPlacementObstacle,
}
