namespace Skeln.Map;

/// <summary>Single objects, wherever they stand: those whose ground touches the view are shown.</summary>
public class QuadTreeObjectLayerData : MapObjectLayerData
{
    const int TreeDepth = 4;
    const float Margin = 20, LargestView = 10000;

    readonly QuadTree<IMapObjectData> mTree;
    readonly List<IMapObjectData> mFound = [], mAlwaysSeen = [];
    readonly MapLayerViewport mViewport = new(new(-LargestView, -LargestView, 1000, 1000), new(Margin), default, new(LargestView));
    float mLastZoom;

    public QuadTreeObjectLayerData(MapLayerDataHeader header, MapLayerLODConfig? config, List<ModelLODGroup>? groups = null) : base(header, config, groups) =>
        mTree = new(new(0, 0, GetLayerWidthInMeter(), GetLayerHeightInMeter()), TreeDepth);

    public override bool UpdateViewport(Rect newViewport, float newZoom)
    {
        bool lodChanged = !Utils.Approximately(newZoom, mLastZoom) && SetZoom(newZoom);
        mLastZoom = newZoom;
        if (mViewport.Update(newViewport, out _)) RefreshObjectsInViewport();
        return lodChanged;
    }

    public override void RefreshObjectsInViewport()
    {
        mFound.Clear();
        foreach (var shown in ShownNow)
            if (!IsInView(shown)) mFound.Add(shown);
        foreach (var left in mFound) SetObjectActive(left, false, currentLOD);

        mFound.Clear();
        mFound.AddRange(mAlwaysSeen);
        mTree.GetIntersection(mViewport.outerViewport, mFound);
        foreach (var seen in mFound) SetObjectActive(seen, true, currentLOD);
    }

    /// <summary>The first whose ground is there, with a tenth of a unit to spare.</summary>
    public override IMapObjectData? FindObjectAtPosition(Vector3 pos, float radius)
    {
        mFound.Clear();
        mTree.GetIntersection(Utils.ExpandRect(new(pos.X, pos.Z, 0, 0), .2f), mFound);
        return mFound.FirstOrDefault();
    }

    public override void GetObjectInBounds(Rect bounds, List<IMapObjectData> found) => mTree.GetIntersection(bounds, found);

    protected override bool IsAbleToAdd(IMapObjectData objectData) => true;

    protected override void OnAddObjectData(IMapObjectData objectData)
    {
        mTree.AddObject(objectData, objectData.GetBounds());
        if (objectData.IgnoreViewport()) mAlwaysSeen.Add(objectData);
        SetObjectActiveImpl(objectData, !isLoading && IsInView(objectData));
    }

    protected override void OnRemoveObjectData(IMapObjectData objectData)
    {
        mTree.RemoveObject(objectData, objectData.GetBounds());
        mAlwaysSeen.Remove(objectData);
    }

    protected override void OnPositionChange(IMapObjectData objectData) => FileAnew(objectData);
    protected override void OnRotationChange(IMapObjectData objectData) => FileAnew(objectData);
    protected override void OnScaleChange(IMapObjectData objectData) => FileAnew(objectData);

    void FileAnew(IMapObjectData objectData)
    {
        mTree.RemoveObject(objectData, objectData.GetBounds());
        (objectData as ModelData)?.CalculateBounds();
        mTree.AddObject(objectData, objectData.GetBounds());
        SetObjectActive(objectData, IsInView(objectData), currentLOD);
    }

    bool IsInView(IMapObjectData objectData) => objectData.IgnoreViewport() || Utils.RectOverlap(objectData.GetBounds(), mViewport.outerViewport);
}
