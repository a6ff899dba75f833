/*
 * Keeps a layer's objects in a quadtree by their bounds and switches them on or off as the view
 * moves. When the tracked view reports a change, UpdateViewport calls RefreshObjectsInViewport,
 * which hides shown objects that left the outer view and then shows those the tree finds there.
 * The hooks for adding, removing and moving objects keep the tree in step with their bounds.
 * Refreshing and FindObjectAtPosition share one scratch list, so neither may run while the other
 * still uses it.
 */
namespace Skeln.Map;

/// <summary>
/// Objects without a grid. They are shown while their area on the ground touches the view or the margin around it, except for those that
/// are always shown.
/// </summary>
public class QuadTreeObjectLayerData : MapObjectLayerData
{
    const int TreeDepth = 4;
    const float Margin = 20;
    const float MaxViewSize = 10000;

    readonly QuadTree<IMapObjectData> tree;
    readonly List<IMapObjectData> alwaysVisible = [];
    readonly MapLayerViewport viewport = new(Utils.Nowhere, new(Margin), minSize: default, maxSize: new(MaxViewSize));

    /// <summary>Reused for the results of each search, to avoid allocations.</summary>
    readonly List<IMapObjectData> gathered = [];

    public QuadTreeObjectLayerData(MapLayerDataHeader header, MapLayerLODConfig? config, List<ModelLODGroup>? groups = null)
        : base(header, config, groups) =>
        tree = new(new(0, 0, GetLayerWidthInMeter(), GetLayerHeightInMeter()), TreeDepth);

    public override bool UpdateViewport(Rect newViewport, float newZoom)
    {
        // The zoom goes first, so that a refresh passes the resulting level on. Only a change of
        // level is reported to the caller, not one of the view.
        bool lodChanged = FollowZoom(newZoom);
        if (viewport.Update(newViewport, out _)) RefreshObjectsInViewport();
        return lodChanged;
    }

    public override void RefreshObjectsInViewport()
    {
        gathered.Clear();
        // Objects to hide are collected first, so that ShownObjects isn't being enumerated while
        // SetObjectActive runs.
        foreach (var shown in ShownObjects)
            if (!IsInView(shown)) gathered.Add(shown);
        foreach (var left in gathered) SetObjectActive(left, false, currentLOD);

        gathered.Clear();
        gathered.AddRange(alwaysVisible);
        // Adds to the list without clearing it. Always visible objects are in the tree too, so
        // they may appear twice.
        tree.GetIntersection(viewport.outerViewport, gathered);
        foreach (var seen in gathered) SetObjectActive(seen, true, currentLOD);
    }

    /// <summary>Finds an object whose area is at most a tenth of a unit away. The radius is ignored.</summary>
    public override IMapObjectData? FindObjectAtPosition(Vector3 pos, float radius)
    {
        gathered.Clear();
        tree.GetIntersection(Utils.SquareAround(pos.X, pos.Z, .1f), gathered);
        // With several hits, this is the first in the tree's order, not the nearest.
        return gathered.FirstOrDefault();
    }

    public override void GetObjectInBounds(Rect bounds, List<IMapObjectData> found) => tree.GetIntersection(bounds, found);

    protected override bool IsAbleToAdd(IMapObjectData objectData) => true;

    protected override void OnAddObjectData(IMapObjectData objectData)
    {
        tree.AddObject(objectData, objectData.GetBounds());
        if (objectData.IgnoreViewport()) alwaysVisible.Add(objectData);
        // During loading, objects start hidden even if they are in view, until a refresh activates
        // them.
        SetObjectActiveImpl(objectData, !isLoading && IsInView(objectData));
    }

    protected override void OnRemoveObjectData(IMapObjectData objectData)
    {
        tree.RemoveObject(objectData, objectData.GetBounds());
        alwaysVisible.Remove(objectData);
    }

    protected override void OnPositionChange(IMapObjectData objectData) => Reinsert(objectData);
    protected override void OnRotationChange(IMapObjectData objectData) => Reinsert(objectData);
    protected override void OnScaleChange(IMapObjectData objectData) => Reinsert(objectData);

    void Reinsert(IMapObjectData objectData)
    {
        // Removal needs the bounds under which the object was inserted, so it must come before
        // CalculateBounds.
        tree.RemoveObject(objectData, objectData.GetBounds());
        (objectData as ModelData)?.CalculateBounds();
        tree.AddObject(objectData, objectData.GetBounds());
        SetObjectActive(objectData, IsInView(objectData), currentLOD);
    }

    bool IsInView(IMapObjectData objectData) =>
        objectData.IgnoreViewport() || Utils.RectOverlap(objectData.GetBounds(), viewport.outerViewport);
}
