/*
 * Keeps one pooled scene object per active map object, and a control object whose transform
 * defines the visible area. When that transform changes, the control calls SetLocalViewport on the
 * layer, which updates the data. The data then reports each object whose active state changed to
 * OnObjectActiveStateChange, which takes a scene object from the pool or gives it back.
 */
namespace Skeln.Map;

public sealed class ComplexGridObjectLayerView : MapLayerView
{
    readonly Dictionary<int, SceneObject> tileViews = [];
    readonly SceneObjectPool objectPool;

    public ComplexGridObjectLayerView(ComplexGridObjectLayerData layerData, ComplexGridModelLayer layer) : base(layerData, loadsLater: true)
    {
        objectPool = new(Map.currentMap!.view.LoadSceneObject, home: root);
        var area = new SceneObject("Decoration_Viewport", root);
        area.Transform.LocalPosition = layer.localViewCenter;
        // The scale doubles as the size of the area, so a scale of 50 along x means 50 units wide.
        area.Transform.LocalScale = new(layer.localViewSize.X, 1, layer.localViewSize.Y);
        viewportControl = area.Add<ComplexGridObjectLayerViewportControl>();
        viewportControl.Layer = layer;
    }

    public ComplexGridObjectLayerViewportControl viewportControl { get; }

    public void OnObjectActiveStateChange(ComplexGridModelData changed, int lod)
    {
        if (changed.IsObjActive())
        {
            tileViews[changed.id] =
                objectPool.Require(changed.GetAssetPath(0), changed.GetPosition(), changed.GetScale(), changed.GetRotation());
        }
        else if (tileViews.Remove(changed.id, out var shown))
        {
            // Uses the same level 0 path as Require, so that the scene object goes back under the
            // key it was taken with.
            objectPool.Release(changed.GetAssetPath(0), shown);
        }
    }

    /// <summary>Returns null if the object isn't shown.</summary>
    public SceneObject? GetSceneObject(int objectID) => tileViews.GetValueOrDefault(objectID);

    public override void SetZoom(float zoom, bool lodChanged) { }
    public override void ReloadVisibleViews() { }
}

/// <summary>Makes the layer show the area that this object covers, and keeps the object on the ground.</summary>
public sealed class ComplexGridObjectLayerViewportControl : Component
{
    const float MinSize = 1, MaxSize = 10000;

    /// <summary>
    /// The transform starts with the layer's own values, so a comparison alone could miss the first
    /// update, and the data would keep its initial viewport, Nowhere.
    /// </summary>
    bool isFirstUpdate = true;

    internal ComplexGridModelLayer Layer { get; set; } = null!;

    protected override void OnUpdate()
    {
        // Height and scale are corrected before the comparison below, so lifting the object
        // doesn't count as a change, and a width of 0.2 reaches the layer as 1.
        Transform.Position = Transform.Position with { Y = 0 };
        Transform.LocalScale = Vector3.Clamp(Transform.LocalScale, new(MinSize, 1, MinSize), new(MaxSize, 1, MaxSize));

        var center = Transform.Position;
        var size = Transform.LocalScale.XZ;
        bool hasChanged = center != Layer.localViewCenter || size != Layer.localViewSize;
        if (isFirstUpdate || hasChanged) Layer.SetLocalViewport(center, size);
        isFirstUpdate = false;
    }
}
