namespace Skeln.Map;

/// <summary>
/// A piece of ground that is kept free, without anything on it. It has an outline for troops and one for buildings; if only one is given,
/// it serves as both.
/// </summary>
public sealed class PolygonObjectData : MapObjectData, IObstacle
{
    readonly OutlineData[] outlines;
    readonly bool isExtendable;
    bool isActive;

    /// <param name="displayRadius">The size of the marks at its corners.</param>
    /// <param name="checkWindingOrder">Turns outlines that don't run clockwise.</param>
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

    /// <summary>Replaces <see cref="color"/> unless null.</summary>
    public Color? overridenColor { get; set; }

    public Color activeColor => overridenColor ?? color;
    SceneObject? IObstacle.sceneObject => null;

    /// <summary>The map's editor changes this list, and must then call <see cref="PolygonObjectLayerView.UpdateView"/>.</summary>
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

    // The ground has corners, but neither a place nor a model.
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
    public override bool IsObjActive() => isActive;

    public override bool SetObjActive(bool active)
    {
        bool changes = isActive != active;
        isActive = active;
        return changes;
    }
}

/// <summary>A layer of <see cref="PolygonObjectData"/>. All are shown, wherever the camera is.</summary>
public sealed class PolygonCollisionLayerData(MapLayerDataHeader header, MapLayerLODConfig? config) : MapObjectLayerData(header, config)
{
    public override void RefreshObjectsInViewport()
    {
        foreach (var known in objects.Values) SetObjectActive(known, true, currentLOD);
    }

    public override bool UpdateViewport(Rect newViewport, float newZoom) => false;

    /// <summary>Finds an object whose ground is at most so far away.</summary>
    public override IMapObjectData? FindObjectAtPosition(Vector3 pos, float radius)
    {
        var near = Utils.SquareAround(pos.X, pos.Z, radius);
        return objects.Values.FirstOrDefault(known => Utils.RectOverlap(known.GetBounds(), near));
    }

    public override void GetObjectInBounds(Rect bounds, List<IMapObjectData> found) =>
        found.AddRange(objects.Values.Where(known => Utils.RectOverlap(known.GetBounds(), bounds)));

    protected override bool IsAbleToAdd(IMapObjectData objectData) => true;

    protected override void OnAddObjectData(IMapObjectData objectData)
    {
        if (!isLoading) SetObjectActiveImpl(objectData, true);
    }

    protected override void OnRemoveObjectData(IMapObjectData objectData) { }
}

/// <summary>Shows one kind of outline at a time, or none.</summary>
public sealed class PolygonObjectLayerView(PolygonCollisionLayerData layerData) : MapObjectLayerView(layerData, asyncLoading: false)
{
    TemplateOutlineType? shown = TemplateOutlineType.NavMeshObstacle;

    /// <summary>Shows changes of an object's corners.</summary>
    public void UpdateView(int objectDataID) => (GetObjectView(objectDataID)?.model as PolygonObjectModel)?.Update(shown);

    public void ShowOutline(TemplateOutlineType type) => Show(type);
    public void HideOutline() => Show(null);

    protected override MapObjectView CreateObjectView(IMapObjectData data) => new PolygonObjectView(data, this, shown);

    void Show(TemplateOutlineType? type)
    {
        shown = type;
        foreach (int id in allViews.Keys) UpdateView(id);
    }
}

public sealed class PolygonObjectView : MapObjectView
{
    readonly TemplateOutlineType? shownAtFirst;

    public PolygonObjectView(IMapObjectData data, MapLayerView layerView, TemplateOutlineType? shown) : base(data, layerView)
    {
        shownAtFirst = shown;
        Refresh(layerView.layerData.currentLOD);
    }

    public override void SetZoom(float zoom, bool lodChanged) { }

    protected override ModelBase CreateModelInternal(int lod)
    {
        var model = new PolygonObjectModel((PolygonObjectData)Data);
        model.Update(shownAtFirst);
        return model;
    }
}

/// <summary>A closed line with a mark at each corner.</summary>
public sealed class PolygonObjectModel : ModelBase
{
    const float LineInPixels = 3;

    readonly PolygonObjectData data;
    readonly GroundLine outline;
    readonly MeshRenderer cornerMarks;

    public PolygonObjectModel(PolygonObjectData data)
    {
        this.data = data;
        sceneObject = new($"polygon {data.id}");
        outline = new SceneObject("Outline", sceneObject).Add<GroundLine>();
        outline.IsClosed = true;
        cornerMarks = new SceneObject("Corners", sceneObject).Add<MeshRenderer>();
        cornerMarks.Mesh = new("Corners");
        cornerMarks.Material = new(Shader.Find("Gridwright/ColorNoDepthTest")!);
    }

    /// <summary>Shows the data as it is now.</summary>
    /// <param name="shown">Which outline to show; null for none.</param>
    public void Update(TemplateOutlineType? shown)
    {
        sceneObject!.Active = shown != null;
        if (shown is not { } type) return;

        var corners = data.GetOutlineVertices(type);
        outline.Bands = [new() { Color = data.activeColor, Width = data.displayRadius / 2, Least = LineInPixels }];
        outline.Points = [.. corners.SelectMany(corner => (float[])[corner.X, corner.Z])];
        cornerMarks.Material!.Color = data.activeColor;

        var marks = new GroundSheets();
        foreach (var corner in corners)
            marks.Add(Utils.SquareAround(corner.X, corner.Z, data.displayRadius));
        marks.Fill(cornerMarks.Mesh!);
    }

    public override void Release()
    {
        cornerMarks.Alive?.Mesh.Alive?.Destroy();
        sceneObject.Alive?.Destroy();
        sceneObject = null;
    }
}
