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

/// <summary>
/// The area that an object on the map covers, with one outline for navigation and one for construction. The game only displays them.
/// </summary>
public sealed class TemplateOutline : Component, IObstacle
{
    const float DefaultRadius = 2.5f;
    const float Tolerance = .001f;

    /// <summary>Whether <see cref="range"/> limits the outlines.</summary>
    public bool hasRange;

    /// <summary>On the ground, in the local space of the topmost parent.</summary>
    public Rect range = Rect.Between(new(-90), new(90));

    readonly OutlineData?[] outlineData = new OutlineData?[2];

    SceneObject? IObstacle.sceneObject => SceneObject;

    public Vector3 offset { get; set; }

    /// <summary>Creates missing outlines from the convex hull of the object's meshes and pictures.</summary>
    public void Init()
    {
        foreach (var type in Enum.GetValues<TemplateOutlineType>())
            if (outlineData[(int)type] == null) ResetOutline(SceneObject, type, worldSpace: true);
    }

    /// <summary>Creates both outlines around all of these objects, wherever they are.</summary>
    public void CreateFrom(IReadOnlyList<SceneObject> sceneObjects)
    {
        foreach (var type in Enum.GetValues<TemplateOutlineType>())
            OutlineAll(sceneObjects, type, worldSpace: true);
    }

    /// <param name="worldSpace">If false, the position, rotation and scale of the parts are ignored.</param>
    public void ResetOutline(SceneObject item, TemplateOutlineType type, bool worldSpace) => OutlineAll([item], type, worldSpace);

    /// <summary>Moves corners outside the range to its edge. Does nothing without a range.</summary>
    public void ClampToBorder()
    {
        foreach (var data in outlineData)
        {
            if (data == null) continue;

            for (int i = 0; i < data.outline.Count; i++) data.outline[i] = ClampPosition(data.outline[i]);
        }
    }

    /// <summary>Returns the nearest position that is inside the range.</summary>
    public Vector3 ClampPosition(Vector3 localPos)
    {
        if (!hasRange) return localPos;

        var root = Utils.GetRootTransform(Transform);
        var place = root.ToLocal(Transform.ToWorld(localPos));
        var allowed = Vector2.Clamp(place.XZ, range.Min, range.Max);
        return Transform.ToLocal(root.ToWorld(new(allowed.X, place.Y, allowed.Y)));
    }

    /// <summary>Whether an outline is inside this area of the world. Tolerates rounding errors.</summary>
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

    /// <summary>Returns the position on the ground. Only rotations about the vertical axis are taken into account.</summary>
    public Vector3 TransformToWorldPosition(Vector3 localPoint) =>
        (Utils.RotateY(localPoint * Transform.WorldScale, Transform.Rotation.Euler.Y) + Transform.Position).XZ.OnGround;

    public Vector3 TransformToLocalPosition(Vector3 worldPos) =>
        (Utils.RotateY(worldPos - Transform.Position, -Transform.Rotation.Euler.Y) / Transform.WorldScale).XZ.OnGround;

    /// <summary>Creates an outline from the convex hull of all objects. Without a hull, uses the ground below the first object.</summary>
    void OutlineAll(IReadOnlyList<SceneObject> sceneObjects, TemplateOutlineType type, bool worldSpace)
    {
        var hull = ConvexHullBuilder.CreateSceneObject2DConvexHullInXZPlane(sceneObjects, worldSpace);
        if (hull.Count == 0) hull = GroundBelow(sceneObjects[0], worldSpace);
        if (worldSpace) hull = hull.ConvertAll(TransformToLocalPosition);

        // Outlines are clockwise.
        hull.Reverse();
        outlineData[(int)type] = new(hull);
    }

    /// <summary>Returns the corners of the area that an object covers on the ground, or of a square if it doesn't cover any.</summary>
    static List<Vector3> GroundBelow(SceneObject sceneObject, bool worldSpace)
    {
        var middle = worldSpace ? sceneObject.Transform.Position : default;
        var ground = SceneObjectBoundsCalculator.CalculateRect(sceneObject, resetTransform: !worldSpace);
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

/// <summary>The two types of outlines.</summary>
public enum TemplateOutlineType
{
    /// <summary>To be left out of a navigation mesh. The game's own meshes are built without these outlines.</summary>
    NavMeshObstacle,

    /// <summary>To be kept free of buildings.</summary>
    ObjectPlacementObstacle,
}
