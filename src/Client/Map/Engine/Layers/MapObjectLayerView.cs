/*
 * Creates an object's view when it is first shown and keeps it while hidden, so that showing it
 * again only reactivates it. Visible views are also held in a second dictionary, which limits zoom
 * changes and reloads to them. Visibility changes come in through direct calls, but moves,
 * rotations and scalings also arrive as messages from the map's queue.
 */
namespace Skeln.Map;

/// <summary>Shows the objects of a layer.</summary>
public abstract class MapObjectLayerView : MapLayerView
{
    readonly Dictionary<int, MapObjectView> views = [];
    readonly Dictionary<int, MapObjectView> visibleViews = [];

    /// <summary>
    /// Registered with this view as the owner; OnDestroy must unregister it with the same message
    /// type and owner.
    /// </summary>
    protected MapObjectLayerView(MapObjectLayerData layerData, bool asyncLoading) : base(layerData, asyncLoading) =>
        Map.currentMap!.messageQueue.RegisterGameMessageHandler(GMMapObjectTransformChange.staticType, this, OnObjectTransformChange);

    public IReadOnlyDictionary<int, MapObjectView> allViews => views;

    /// <summary>
    /// Reads the new state from the object, so the data must be changed before this is called.
    /// </summary>
    public void OnObjectActiveStateChange(IMapObjectData data, int lod)
    {
        if (data.IsObjActive())
            ShowObject(data, lod);
        else
            HideObject(data, lod);
    }

    public void OnObjectScaleChange(IMapObjectData data) => GetObjectView(data.GetEntityID())?.SetScale(data.GetScale());

    public virtual void ShowObject(IMapObjectData obj, int lod)
    {
        int id = obj.GetEntityID();
        if (views.TryGetValue(id, out var view))
        {
            view.SetActive(obj.IsObjActive());
        }
        else
        {
            view = CreateObjectView(obj);
            views[id] = view;
            // Reached only when a view is created, not each time the object reappears.
            Map.currentMap?.OnAddMapObject(obj);
        }

        // AddObjectView may pass an inactive object, which then gets a view but isn't counted as
        // visible.
        if (obj.IsObjActive()) visibleViews[id] = view;
    }

    public virtual void HideObject(IMapObjectData obj, int lod)
    {
        GetObjectView(obj.GetEntityID())?.SetActive(false);
        visibleViews.Remove(obj.GetEntityID());
    }

    public void AddObjectView(IMapObjectData data) => ShowObject(data, layerData.currentLOD);

    public bool RemoveObjectView(int id)
    {
        visibleViews.Remove(id);
        if (!views.Remove(id, out var view)) return false;

        // Must come before the view is destroyed, because it reports whether the model's scene
        // object is still alive.
        Map.currentMap?.OnMapSceneObjectUnloaded(layerData, id, view.model?.sceneObject.Alive);
        view.OnDestroy();
        return true;
    }

    public MapObjectView? GetObjectView(int id) => views.GetValueOrDefault(id);

    public override void SetZoom(float zoom, bool lodChanged)
    {
        // Adding a visible view during this loop would make the enumeration throw.
        foreach (var view in visibleViews.Values)
        {
            view.SetZoom(zoom, lodChanged);
            Map.currentMap?.OnMapObjectLODChange(view);
        }
    }

    public override void ReloadVisibleViews()
    {
        foreach (var view in visibleViews.Values) view.Refresh(layerData.currentLOD);
    }

    public override void OnDestroy()
    {
        // Returns the models to their pool first, because they would be destroyed with the root.
        foreach (var view in views.Values) view.OnDestroy();
        views.Clear();
        visibleViews.Clear();
        Map.currentMap?.messageQueue.RemoveGameMessageHandler(GMMapObjectTransformChange.staticType, this);
        base.OnDestroy();
    }

    protected abstract MapObjectView CreateObjectView(IMapObjectData data);

    void OnObjectTransformChange(GameMessage message)
    {
        var change = (GMMapObjectTransformChange)message;
        // The message is broadcast for all layers, hence the check of the id. Hidden views are
        // moved too, since ShowObject doesn't place an existing view again.
        if (change.layerID == layerData.id) GetObjectView(change.data.GetEntityID())?.Place(change.data);
    }
}
