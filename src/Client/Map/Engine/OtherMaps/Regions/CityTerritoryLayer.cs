/*
 * Builds one coloured model per city territory from a loaded record and finds the territory under
 * a tile or world point. Load must accept a record before tiles are looked up, because the lookups
 * read its grid. That grid refers to territories by their position in the array, so the array
 * keeps the record's order. Colours are held by the data objects: views read them when they create
 * a model, and SetTerritoryColor repaints one that is already shown.
 */
namespace Skeln.Map;

/// <summary>Shows the territories of cities, each in its own colour.</summary>
public sealed class CityTerritoryLayer : ModelLayer
{
    config.CityTerritoryLayerData? record;
    CityTerritoryData[] territories = [];

    public override void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting)
    {
        if (layerData is not config.CityTerritoryLayerData record) return;

        this.record = record;
        var header = HeaderOf(record, record.xTileCount * record.tileWidth, record.zTileCount * record.tileHeight, setting);
        territories = Array.ConvertAll(record.territories, territory => Create(territory, header.origin));
        var data = new QuadTreeObjectLayerData(header, MapLayerLODConfig.From(record.config));
        Build(data, new CityTerritoryLayerView(data), record.active, territories);
    }

    /// <summary>Returns 0 for a tile outside all territories.</summary>
    public int GetTerritoryID(int x, int y)
    {
        // The casts turn negative coordinates into huge numbers, so one comparison per axis
        // rejects both sides.
        bool isInside = (uint)x < record!.xTileCount && (uint)y < record.zTileCount;
        // Cells are stored row by row and hold an index into the territories, not a territory ID.
        // With 10 columns, tile (3, 2) is cell 23. The -1 for outside fails the next range check,
        // as does any negative cell.
        int index = isInside ? record.grids[x + y * record.xTileCount] : -1;
        return (uint)index < territories.Length ? territories[index].territoryID : 0;
    }

    public int GetTerritoryID(Vector3 worldPosition)
    {
        // Floor matters left of or below the layer: -0.5 tiles becomes -1, which is outside, while
        // a plain cast would give tile 0.
        var tile = (worldPosition - layerOffset).XZ / new Vector2(record!.tileWidth, record.tileHeight);
        return GetTerritoryID((int)MathF.Floor(tile.X), (int)MathF.Floor(tile.Y));
    }

    public Vector3 GetCityPosition(int territoryID)
    {
        if (Find(territoryID) is { } territory) return territory.cityPosition;

        Log.Error($"territory not found with {territoryID}");
        return default;
    }

    public void SetTerritoryColor(int territoryID, Color color)
    {
        if (Find(territoryID) is not { } territory) return;

        // Stored before the view is looked up, so a territory without a view still gets the colour
        // when its model is created.
        territory.color = color;
        (mLayerView!.GetObjectView(territory.id) as CityTerritoryView)?.Paint();
    }

    /// <summary>Returns white for an unknown territory.</summary>
    public Color GetTerritoryColor(int territoryID) => Find(territoryID)?.color ?? Color.White;

    /// <summary>
    /// Searches by territory ID, which is separate from the object ID used to find views. The first
    /// match wins.
    /// </summary>
    CityTerritoryData? Find(int territoryID) => Array.Find(territories, territory => territory.territoryID == territoryID);

    static CityTerritoryData Create(config.CityTerritoryData record, Vector3 origin)
    {
        int id = Map.currentMap!.nextCustomObjectID;
        var template = Map.currentMap.GetOrCreateModelTemplate(id, record.assetPath, tileModelTemplate: false, preload: false);
        return new(id, record, template, origin);
    }
}

public sealed class CityTerritoryData(int id, config.CityTerritoryData record, ModelTemplate? template, Vector3 origin)
    : ModelData(id, 0, record.position + origin, Quaternion.Identity, Vector3.One, template, calculateBounds: false)
{
    public int territoryID { get; } = record.territoryID;
    public Vector3 cityPosition { get; } = record.buildingPosition;
    public Color color { get; set; } = record.color;

    public override Rect GetBounds() => record.worldBounds;
}

public sealed class CityTerritoryLayerView(MapObjectLayerData layerData) : ModelLayerView(layerData)
{
    protected override MapObjectView CreateObjectView(IMapObjectData data) => new CityTerritoryView(data, this);
}

public sealed class CityTerritoryView(IMapObjectData data, MapLayerView layerView) : LODModelView(data, layerView)
{
    public void Paint() => Paint(model);

    protected override ModelBase CreateModelInternal(int lod)
    {
        // Paints the new model itself; the model field is only read for later repaints.
        var shown = base.CreateModelInternal(lod);
        Paint(shown);
        return shown;
    }

    /// <summary>Colours the territory, which uses its own copy of the material.</summary>
    void Paint(ModelBase? shown) =>
        shown?.sceneObject.Alive?.FindBelow<MeshRenderer>()?.OwnMaterial().Color = ((CityTerritoryData)Data).color;
}
