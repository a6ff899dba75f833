namespace Skeln.Map;

/// <summary>A layer of <see cref="PolygonObjectData"/>. All objects are shown, regardless of the camera.</summary>
public sealed class PolygonCollisionLayerData(MapLayerDataHeader header, MapLayerLODConfig? config) : MapObjectLayerData(header, config)
{
    public override void RefreshObjectsInViewport()
    {
        foreach (var polygon in objects.Values) SetObjectActive(polygon, true, currentLOD);
    }

    public override bool UpdateViewport(Rect newViewport, float newZoom) => false;

    /// <summary>Finds an object whose bounding rectangle touches the square around the position.</summary>
    public override IMapObjectData? FindObjectAtPosition(Vector3 pos, float radius)
    {
        var near = Utils.SquareAround(pos.X, pos.Z, radius);
        return objects.Values.FirstOrDefault(polygon => Utils.RectOverlap(polygon.GetBounds(), near));
    }

    public override void GetObjectInBounds(Rect bounds, List<IMapObjectData> found) =>
        found.AddRange(objects.Values.Where(polygon => Utils.RectOverlap(polygon.GetBounds(), bounds)));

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
    /// <summary>Null for none.</summary>
    public TemplateOutlineType? Shown { get; private set; } = TemplateOutlineType.NavMeshObstacle;

    /// <summary>Must be called after the corners of an object have changed.</summary>
    public void UpdateView(int objectDataID) => (GetObjectView(objectDataID)?.model as PolygonObjectModel)?.Update(Shown);

    public void ShowOutline(TemplateOutlineType type) => Show(type);
    public void HideOutline() => Show(null);

    protected override MapObjectView CreateObjectView(IMapObjectData data) => new PolygonObjectView(data, this);

    void Show(TemplateOutlineType? type)
    {
        Shown = type;
        foreach (int id in allViews.Keys) UpdateView(id);
    }
}
