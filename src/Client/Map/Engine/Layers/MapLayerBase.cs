namespace Skeln.Map;

/// <summary>A layer of the current map.</summary>
public abstract class MapLayerBase
{
    public abstract int id { get; }
    public abstract string? name { get; }
    public abstract bool active { get; set; }
    public abstract SceneObject? sceneObject { get; }
    public abstract GridType gridType { get; }
    public abstract int horizontalTileCount { get; }
    public abstract int verticalTileCount { get; }
    public abstract float tileWidth { get; }
    public abstract float tileHeight { get; }
    public abstract Vector3 layerOffset { get; }
    public abstract int lodCount { get; }

    /// <summary>Builds the layer and adds it to the current map.</summary>
    public abstract void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting);

    /// <summary>Removes the layer from the current map and destroys it.</summary>
    public virtual void Unload() => Map.currentMap?.RemoveMapLayerByID(id);

    public abstract void OnDestroy();
    public abstract bool Contains(int objectID);
    public abstract int GetCurrentLOD();
    public abstract MapLayerData? GetLayerData();
    public abstract MapLayerView? GetLayerView();

    /// <summary>Checks again which objects are visible in the current view.</summary>
    public abstract void RefreshObjectsInViewport();

    /// <returns>Whether the layer's level has changed.</returns>
    public abstract bool UpdateViewport(Rect newViewport, float newCameraZoom);

    public abstract float GetTotalWidth();
    public abstract float GetTotalHeight();

    /// <summary>Does nothing for types of layers that can't be resized.</summary>
    public virtual bool Resize(float newWidth, float newHeight, bool useLayerOffset) => false;

    /// <summary>Returns the layer's origin in world space.</summary>
    protected static Vector3 OriginOf(config.MapLayerData record, MapManager.MapSetting? setting) =>
        record.origin + (setting?.origin ?? default);
}

/// <summary>A layer with a data object, which holds its grid, levels and objects, and a view, which shows them.</summary>
public abstract class MapDataLayer<TData, TView> : MapLayerBase where TData : MapLayerData where TView : MapLayerView
{
    protected TData? mLayerData;
    protected TView? mLayerView;

    public override int id => mLayerData?.id ?? 0;
    public override string? name => mLayerData?.name;
    public override bool active { get => mLayerView?.active ?? false; set => mLayerView?.active = value; }
    public override SceneObject? sceneObject => mLayerView?.root;
    public override GridType gridType => mLayerData?.gridType ?? GridType.Rectangle;
    public override int horizontalTileCount => mLayerData?.horizontalTileCount ?? 0;
    public override int verticalTileCount => mLayerData?.verticalTileCount ?? 0;
    public override float tileWidth => mLayerData?.tileWidth ?? 0;
    public override float tileHeight => mLayerData?.tileHeight ?? 0;
    public override Vector3 layerOffset => mLayerData?.layerOffset ?? default;
    public override int lodCount => mLayerData?.lodCount ?? 0;

    public TData? layerData => mLayerData;
    public TView? layerView => mLayerView;

    public override void OnDestroy()
    {
        // Queued actions must be removed first, because they would access destroyed objects.
        if (mLayerData != null) Map.currentMap?.frameActionManager.RemoveActionsByOwner(mLayerData);
        mLayerView?.OnDestroy();
        Map.currentMap?.DestroyObject(mLayerData);
        mLayerView = null;
        mLayerData = null;
    }

    public override bool Contains(int objectID) => mLayerData?.Contains(objectID) ?? false;
    public override int GetCurrentLOD() => mLayerData?.currentLOD ?? 0;
    public override MapLayerData? GetLayerData() => mLayerData;
    public override MapLayerView? GetLayerView() => mLayerView;
    public override void RefreshObjectsInViewport() => mLayerData?.RefreshObjectsInViewport();

    public override bool UpdateViewport(Rect newViewport, float newCameraZoom) =>
        mLayerData?.UpdateViewport(newViewport, newCameraZoom) ?? false;

    public override float GetTotalWidth() => mLayerData?.GetLayerWidthInMeter() ?? 0;
    public override float GetTotalHeight() => mLayerData?.GetLayerHeightInMeter() ?? 0;
}

public enum GridType { Rectangle, Hexagonal }
