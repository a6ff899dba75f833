namespace Skeln.Map;

/// <summary>
/// An area on the ground that is kept free, without an object on it. It has one outline for troops and one for buildings. If only one is
/// given, it is used for both.
/// </summary>
public sealed class PolygonObjectData : MapObjectData, IObstacle
{
    readonly OutlineData[] outlines;
    readonly bool isExtendable;

    /// <param name="displayRadius">Half the width of the marks at the corners.</param>
    /// <param name="checkWindingOrder">Whether to reverse outlines that aren't clockwise.</param>
    public PolygonObjectData(int id, OutlineData?[] outlines, float displayRadius, bool isExtendable, bool checkWindingOrder)
        : base(id, ObjectFlag.kAddToObjectList)
    {
        this.displayRadius = displayRadius;
        this.isExtendable = isExtendable;
        var forTroops = outlines[0] ?? outlines[1]!;
        var forBuildings = outlines[1] ?? outlines[0]!;
        this.outlines = [forTroops.Clone(), forBuildings.Clone()];
        if (!checkWindingOrder) return;

        foreach (var outline in this.outlines)
            if (!Utils.IsPolygonCW(outline.outline)) outline.outline.Reverse();
    }

    public Vector3 offset { get; set; }
    public float displayRadius { get; set; }
    public Color color { get; set; } = Color.White;

    /// <summary>Replaces <see cref="color"/> if it is set.</summary>
    public Color? overridenColor { get; set; }

    public Color activeColor => overridenColor ?? color;
    SceneObject? IObstacle.sceneObject => null;

    /// <summary>After changes to this list, call <see cref="PolygonObjectLayerView.UpdateView"/>.</summary>
    public List<Vector3> GetOutlineVertices(TemplateOutlineType type) => outlines[(int)type].outline;

    public Vector3[] GetWorldSpaceOutlineVertices(TemplateOutlineType type) => [.. GetOutlineVertices(type)];
    public Rect GetOutlineBounds(TemplateOutlineType type) => outlines[(int)type].bounds;
    public bool IsSimplePolygon(TemplateOutlineType type) => outlines[(int)type].isSimplePolygon;
    public bool IsExtendable() => isExtendable;

    public void Move(TemplateOutlineType type, Vector3 by)
    {
        var outline = GetOutlineVertices(type);
        for (int i = 0; i < outline.Count; i++) outline[i] += by;
    }

    public void SetOutline(TemplateOutlineType type, List<Vector3> vertices) => outlines[(int)type] = new(vertices);

    // The area only has corners, but neither a position nor a model.
    public override ModelTemplate? GetModelTemplate() => null;
    public override int GetModelTemplateID() => 0;
    public override string GetAssetPath(int lod) => "";
    public override Rect GetBounds() => GetOutlineBounds(TemplateOutlineType.NavMeshObstacle);
    public override Vector3 GetPosition() => default;
    public override Vector3 GetScale() => Vector3.One;
    public override Quaternion GetRotation() => Quaternion.Identity;
    public override void SetPosition(Vector3 pos) { }
    public override void SetScale(Vector3 scale) { }
    public override void SetRotation(Quaternion rotation) { }
}
