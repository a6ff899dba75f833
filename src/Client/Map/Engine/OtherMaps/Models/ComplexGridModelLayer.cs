namespace Skeln.Map;

/// <summary>
/// A layer of objects on a grid that is independent of the camera. It shows the area covered by the scene object "Decoration_Viewport".
/// </summary>
public sealed class ComplexGridModelLayer : MapDataLayer<ComplexGridObjectLayerData, ComplexGridObjectLayerView>
{
    public Vector3 localViewCenter { get; private set; } = new(-10000, 0, -10000);

    /// <summary>The size along x and z.</summary>
    public Vector2 localViewSize { get; private set; }

    public override void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting)
    {
        if (layerData is not config.ComplexGridModelLayerData record) return;

        var map = Map.currentMap!;
        var header = new MapLayerDataHeader(
            record.id, record.name, record.zTileCount, record.xTileCount, record.tileWidth, record.tileHeight, GridType.Rectangle,
            OriginOf(record, setting));

        var size = new Vector2(record.tileWidth * record.xTileCount, record.tileHeight * record.zTileCount);
        localViewCenter = record.localViewCenter == default ? size.OnGround / 2 : record.localViewCenter;
        localViewSize = record.localViewSize == default ? size : record.localViewSize;

        mLayerData = new(header, MapLayerLODConfig.From(record.config), record.exportData, [.. record.objectTags]);
        mLayerView = new(mLayerData, this) { active = record.active };
        mLayerData.SetObjectActiveStateChangeCallback(mLayerView.OnObjectActiveStateChange);

        mLayerData.isLoading = true;
        for (int lod = 0; lod < record.objectsInLODs.Length; lod++)
            foreach (var item in record.objectsInLODs[lod]) AddStored(item, lod);
        mLayerData.isLoading = false;

        map.AddMapLayer(this);
    }

    /// <summary>Does nothing, because this layer doesn't depend on the camera.</summary>
    public override bool UpdateViewport(Rect newViewport, float newCameraZoom) => false;

    public bool DoUpdateViewport(Rect viewport, float zoom) => mLayerData!.UpdateViewport(viewport, zoom);

    public void SetLocalViewport(Vector3 center, Vector2 size)
    {
        localViewCenter = center;
        localViewSize = size;
        DoUpdateViewport(Rect.Between(center.XZ - size / 2, center.XZ + size / 2), zoom: 0);
    }

    /// <returns>False if the object is null or outside the grid, or if its id is already in use.</returns>
    public bool AddObject(int lod, ComplexGridModelData? added) => added != null && mLayerData!.AddObjectData(added, lod);

    /// <param name="objectID">0 for a new id.</param>
    /// <returns>The object's id.</returns>
    public int AddObject(
        int lod, string templatePath, Vector3 position, Quaternion rotation, Vector3 scale, string objectTag, int objectID = 0)
    {
        var map = Map.currentMap!;
        int id = objectID != 0 ? objectID : map.nextCustomObjectID;
        var template = map.GetOrCreateModelTemplate(id, templatePath, tileModelTemplate: false, preload: false);
        AddObject(lod, new(id, 0, position, rotation, scale, template, lod, objectTag));
        return id;
    }

    public bool RemoveObject(int objectDataID) => mLayerData!.RemoveObjectData(objectDataID);

    public void RemoveAllObjects()
    {
        foreach (int id in mLayerData!.objects.Keys.ToArray()) RemoveObject(id);
    }

    public void GetAllObjects(List<ComplexGridModelData> objects) => objects.AddRange(mLayerData!.objects.Values);

    /// <summary>Fills the list with the visible objects between two corners.</summary>
    /// <param name="tag">Only returns objects with this tag; null for all.</param>
    public void GetObjectsInRange(int lod, Vector3 min, Vector3 max, List<ComplexGridModelData> found, string? tag = null)
    {
        found.Clear();
        var area = Rect.Between(min.XZ, max.XZ);
        foreach (var shown in mLayerData!.visibleObjects.Values)
        {
            bool isOfTag = tag == null || shown.objectTag == tag;
            if (isOfTag && shown.lod == lod && area.Contains(shown.GetPosition().XZ)) found.Add(shown);
        }
    }

    /// <summary>Whether there is any object on a cell, at any level.</summary>
    public bool CheckIfTemplateIsNeededForThisTile(int x, int y) =>
        Enumerable.Range(0, Math.Max(1, lodCount)).Any(lod => mLayerData!.GetObjectsInGrid(lod, x, y) is { Count: > 0 });

    public void MoveLocalViewport(Vector3 offset) => mLayerView!.viewportControl.Transform.LocalPosition += offset;

    /// <summary>Adds this amount to the width and height of the area.</summary>
    public void ScaleLocalViewport(float deltaScale) => mLayerView!.viewportControl.Transform.LocalScale += new Vector3(deltaScale);

    /// <summary>Skips objects without a template.</summary>
    void AddStored(config.ComplexGridModelData item, int lod)
    {
        if (Map.currentMap!.FindObject(item.modelTemplateID) is not ModelTemplate template) return;

        AddObject(lod, new(item.id, 0, item.position, item.rotation, item.scale, template, lod, item.objectTag));
    }
}
