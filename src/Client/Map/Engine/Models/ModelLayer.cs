/*
 * Loads individual objects from a record and shows them through a view for each. Load creates the
 * data and the view, and Build connects them by callbacks, so that the view follows what the data
 * makes active. UpdateViewport then drives both, passes level changes on and rescales the visible
 * objects. The methods that add, remove or find objects need a completed Load. LODModelView adds
 * hiding by level for layers whose views use it.
 */
namespace Skeln.Map;

/// <summary>A layer of individual models without a grid.</summary>
public class ModelLayer : MapDataLayer<QuadTreeObjectLayerData, MapObjectLayerView>
{
    /// <summary>
    /// Stays null if GetScaleConfig gives nothing, and UpdateScale then returns at once.
    /// </summary>
    KeepScaleUpdater? scaleUpdater;

    public override int horizontalTileCount => 1;
    public override int verticalTileCount => 1;
    /// <summary>
    /// The single tile spans the whole layer. GetTotalWidth must therefore not be calculated from
    /// tileWidth, or the two would call each other without end. The same holds for the height.
    /// </summary>
    public override float tileWidth => GetTotalWidth();
    public override float tileHeight => GetTotalHeight();
    public int objectCount => mLayerData?.objectCount ?? 0;

    public override void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting)
    {
        if (layerData is not config.ModelLayerData record) return;

        var data = new QuadTreeObjectLayerData(
            HeaderOf(record, record.width, record.height, setting), MapLayerLODConfig.From(record.config));
        Build(data, new ModelLayerView(data), record.active, record.objects.Select(item => ModelOf(item)));
    }

    public override bool UpdateViewport(Rect newViewport, float newCameraZoom)
    {
        // The data must take the new viewport first, so that the view and the scaling work with
        // the new level and the new set of visible objects.
        bool lodChanged = base.UpdateViewport(newViewport, newCameraZoom);
        if (lodChanged) mLayerView!.SetZoom(newCameraZoom, lodChanged: true);
        UpdateScale();
        return lodChanged;
    }

    /// <returns>False if the object is null or its id is already in use.</returns>
    public bool AddObject(IMapObjectData? objectData)
    {
        // The data goes first because it rejects an id that is in use. No second view is then
        // created for that id.
        if (objectData == null || !mLayerData!.AddObjectData(objectData)) return false;

        mLayerView!.AddObjectView(objectData);
        return true;
    }

    /// <param name="objectDataID">0 for a new id.</param>
    /// <returns>The object's id.</returns>
    public int AddObject(string templatePath, int objectDataID, Vector3 position, Quaternion rotation, Vector3 scale)
    {
        var map = Map.currentMap!;
        int id = objectDataID != 0 ? objectDataID : map.nextCustomObjectID;
        var template = map.GetOrCreateModelTemplate(id, templatePath, tileModelTemplate: false, preload: false);
        AddObject(new ModelData(id, 0, position, rotation, scale, template, calculateBounds: true));
        return id;
    }

    /// <summary>
    /// An unknown id stops at the data, and the view isn't asked.
    /// </summary>
    public bool RemoveObject(int objectDataID) => mLayerData!.RemoveObjectData(objectDataID) && mLayerView!.RemoveObjectView(objectDataID);

    public void RemoveAllObjects()
    {
        // The ids are copied because RemoveObject changes the collection that is being walked.
        foreach (int id in mLayerData!.objects.Keys.ToArray()) RemoveObject(id);
    }

    public void GetAllObjects(List<IMapObjectData> objects) => objects.AddRange(mLayerData!.objects.Values);
    public void ShowObject(int objectDataID) => SetObjectActive(objectDataID, true);
    public void HideObject(int objectDataID) => SetObjectActive(objectDataID, false);
    public SceneObject? GetObjectSceneObject(int dataID) => mLayerView!.GetObjectView(dataID)?.model?.sceneObject.Alive;
    public IMapObjectData? FindObjectAtPosition(Vector3 position, float radius) => mLayerData!.FindObjectAtPosition(position, radius);
    public IMapObjectData? FindObjectAtExactSamePosition(Vector3 position) => mLayerData!.FindObjectAtExactSamePosition(position);

    /// <summary>Also moves the layer to the origin, and removes the objects outside its new area.</summary>
    /// <returns>Whether any objects were removed.</returns>
    public override bool Resize(float newWidth, float newHeight, bool useLayerOffset)
    {
        // The data drops the objects itself and returns their ids, so only their views are left to
        // remove. useLayerOffset has no effect here.
        var outside = mLayerData!.Resize(newWidth, newHeight);
        foreach (int id in outside) mLayerView!.RemoveObjectView(id);
        return outside.Count > 0;
    }

    /// <summary>
    /// Returns how much wider the objects get while the camera rises, so that they stay visible. Null if they keep their width.
    /// </summary>
    protected virtual KeepScaleConfig? GetScaleConfig() => null;

    protected static MapLayerDataHeader HeaderOf(config.MapLayerData record, float width, float height, MapManager.MapSetting? setting) =>
        new(record.id, record.name, 1, 1, width, height, GridType.Rectangle, OriginOf(record, setting));

    /// <summary>Returns null if the map doesn't have the template.</summary>
    protected static ModelData? ModelOf(config.MapObjectData record, Vector3 origin = default) =>
        TemplateOf(record) is { } template
            ? new(record.id, 0, record.position + origin, record.rotation, record.scale, template, calculateBounds: true)
            : null;

    /// <summary>
    /// Also null if the id belongs to something other than a template.
    /// </summary>
    protected static ModelTemplate? TemplateOf(config.MapObjectData record) =>
        Map.currentMap!.FindObject(record.modelTemplateID) as ModelTemplate;

    /// <summary>
    /// Connects the data with the view, adds all objects except nulls, and then adds the layer to the map. Nothing is shown before the
    /// first <see cref="UpdateViewport"/>.
    /// </summary>
    protected void Build(QuadTreeObjectLayerData data, MapObjectLayerView view, bool isActive, IEnumerable<IMapObjectData?> objects)
    {
        mLayerData = data;
        mLayerView = view;
        view.active = isActive;
        // Connected before the objects are added, so that the view can't miss a change.
        data.SetObjectActiveStateChangeCallback(view.OnObjectActiveStateChange);
        data.SetObjectScaleChangeCallback(view.OnObjectScaleChange);

        data.isLoading = true;
        foreach (var item in objects)
            if (item != null) data.AddObjectData(item);
        data.isLoading = false;

        if (GetScaleConfig().Alive is { } scale) scaleUpdater = new(scale);
        Map.currentMap!.AddMapLayer(this);
    }

    void UpdateScale()
    {
        if (scaleUpdater == null) return;

        scaleUpdater.UpdateObjectScaleAtHeight();
        // A factor of 0 would flatten the objects, so their scale is left as it is.
        if (scaleUpdater.currentScaleFactor == 0) return;

        // Only Z grows: a factor of 2.5 gives (1, 1, 2.5). This replaces the object's own scale,
        // including X and Y.
        var scale = new Vector3(1, 1, scaleUpdater.currentScaleFactor);
        foreach (var shown in mLayerData!.visibleObjects.Values)
        {
            // The data is changed first, since the view is handed the data object and not the
            // scale.
            shown.SetScale(scale);
            mLayerView!.OnObjectScaleChange(shown);
        }
    }

    void SetObjectActive(int id, bool isActive)
    {
        // An unknown id is ignored.
        if (mLayerData!.GetObjectData(id) is { } item)
            mLayerData.SetObjectActive(item, isActive, mLayerData.currentLOD);
    }
}

public class ModelLayerView(MapObjectLayerData layerData, bool asyncLoading = false) : MapObjectLayerView(layerData, asyncLoading)
{
    /// <summary>
    /// The new view creates its model at once, because the constructor of ModelView calls Refresh.
    /// </summary>
    protected override MapObjectView CreateObjectView(IMapObjectData data) => new ModelView(data, this);
}

/// <summary>A model that is hidden at some of its layer's levels.</summary>
public class LODModelView(IMapObjectData data, MapLayerView layerView) : ModelView(data, layerView)
{
    /// <summary>
    /// Depends on the layer's level, not on the one that the view last showed. It is already read
    /// while the base constructor runs, so an override can't rely on anything set in a subclass's
    /// constructor body.
    /// </summary>
    protected virtual bool IsHidden => layerView.layerData.IsHidden(layerView.layerData.currentLOD);

    public override void SetZoom(float zoom, bool lodChanged)
    {
        if (!lodChanged || !IsHidden)
        {
            base.SetZoom(zoom, lodChanged);
            return;
        }

        model?.active = false;
        // Without this, a return to the earlier level would show nothing. If level 1 is shown, 2
        // is hidden and the layer goes back to 1, the base would find 1 equal to the shown level
        // and return early, leaving the model inactive. With -1 stored, the levels differ and a
        // new model is created.
        InvalidateLOD();
    }

    /// <summary>
    /// Takes the layer's level even if the template lacks it, so the base's fallback to a finer
    /// level doesn't apply.
    /// </summary>
    protected override int CalculateLOD() => layerView.layerData.currentLOD;

    protected override ModelBase CreateModelInternal(int lod)
    {
        // The model is created even at a hidden level and only then deactivated, so OnModelReady
        // has already run for it.
        var shown = base.CreateModelInternal(lod);
        if (IsHidden) shown.active = false;
        return shown;
    }
}
