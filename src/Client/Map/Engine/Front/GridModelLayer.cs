namespace Skeln.Map;

/// <summary>A layer of large tiles with objects on them. Connects the data with the view, and passes on the camera's movements.</summary>
public abstract class TileGridLayer<TData, TView> : MapDataLayer<TData, TView>
    where TData : TileGridLayerData where TView : TileGridLayerView
{
    /// <summary>Defines how objects grow to keep their size on the screen. Without this file they don't.</summary>
    const string ScaleFile = "keep_decoration_size.asset";

    public override bool UpdateViewport(Rect newViewport, float newCameraZoom)
    {
        bool lodChanged = base.UpdateViewport(newViewport, newCameraZoom);

        // A queued action does this as well. But when the queues are busy, the work of many frames would pile up in a single one.
        mLayerData!.UpdateCulling();
        UpdateObjectScale();
        return lodChanged;
    }

    /// <inheritdoc cref="TileGridLayerData.UpdateObjectScaleAtHeight"/>
    public void UpdateObjectScale() => mLayerData!.UpdateObjectScaleAtHeight();

    /// <inheritdoc cref="TileGridLayerData.OnShowNPC"/>
    public void OnShowNPC(long npcID, Vector3 center, float radius) => mLayerData!.OnShowNPC(npcID, center, radius);

    /// <inheritdoc cref="TileGridLayerData.OnHideNPC"/>
    public void OnHideNPC(long npcID) => mLayerData!.OnHideNPC(npcID);

    protected static MapLayerDataHeader HeaderOf(config.GridObjectLayerData record, MapManager.MapSetting? setting) => new(
        record.id, record.name, record.zTileCount, record.xTileCount, record.tileWidth, record.tileHeight, record.gridType,
        OriginOf(record, setting));

    protected static KeepScaleConfig? LoadScale() =>
        MapModuleResourceMgr.LoadIfExists<KeepScaleConfig>(MapModule.configResDirectory + ScaleFile);

    protected void Build(TData data, TView view, bool isActive)
    {
        mLayerData = data;
        mLayerView = view;
        view.active = isActive;
        data.SetObjectActiveStateChangeCallback(view.OnObjectActiveStateChange);
        data.SetObjectScaleChangeCallback(view.OnObjectScaleChange);
        Map.currentMap!.AddMapLayer(this);
    }
}

/// <summary>The front layer, with forests, mountains and single objects.</summary>
public sealed class GridModelLayer : TileGridLayer<TileGridObjectLayerData, TileGridObjectLayerView>
{
    readonly List<ObstacleDisplayInfo> bigTilesInViewport = new(100);

    public override void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting)
    {
        if (layerData is not config.GridModelLayerData record) return;

        int cells = record.xTileCount * record.zTileCount;
        string path = MapCoreDef.GetOptimizedFrontTileDataPath(Map.currentMap!.dataFolder);
        var file = MapModuleResourceMgr.ReadOnce(path) is { } bytes
            ? OptimizedTileFile.Read(bytes, cells)
            : new() { cells = [.. Enumerable.Repeat(-1, cells)] };
        var data = new TileGridObjectLayerData(HeaderOf(record, setting), MapLayerLODConfig.From(record.config), LoadScale(), file);
        Build(data, new(data), record.active);
    }

    public OptimizedTileData? GetObjectData(int x, int y) => mLayerData!.GetBigTileData(x, y) as OptimizedTileData;

    /// <summary>Shows where building isn't possible, on the tiles that are currently in view.</summary>
    public void ShowObstacles(bool visible)
    {
        if (!visible)
        {
            mLayerView!.HideObstacles();
            return;
        }

        mLayerData!.GetTilesInViewport(bigTilesInViewport);
        mLayerView!.ShowObstacles(bigTilesInViewport);
        bigTilesInViewport.Clear();
    }
}

/// <summary>The decoration layer. Its objects may extend over several tiles.</summary>
public sealed class GridModelLayer2 : TileGridLayer<TileGridObjectLayerData2, TileGridObjectLayerView2>
{
    public override void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting)
    {
        if (layerData is not config.GridModelLayerData2 record) return;

        int cells = record.xTileCount * record.zTileCount;
        string path = MapCoreDef.GetGridModelLayerHeaderFilePath(Map.currentMap!.dataFolder);
        byte[]? header = MapModuleResourceMgr.ReadOnce(path);
        if (header == null) Log.Error($"invalid header {path}");

        // Without the templates in the header there is nothing to show.
        var templates = header == null ? new() : BigTileFiles.ReadHeader(header, cells);
        var tiles = header == null ? new ComplexGridBigTileData?[cells] : LoadTiles(record);
        var data = new TileGridObjectLayerData2(
            HeaderOf(record, setting), MapLayerLODConfig.From(record.config), LoadScale(), templates, tiles);
        Build(data, new(data), record.active);
    }

    /// <summary>Reads the file for all tiles or, if there is none, one file for each tile that isn't empty.</summary>
    static ComplexGridBigTileData?[] LoadTiles(config.GridModelLayerData2 record)
    {
        string folder = Map.currentMap!.dataFolder;
        if (MapModuleResourceMgr.ReadOnce(MapCoreDef.GetMapBigTileDataPath(folder)) is { } all)
            return BigTileFiles.ReadAll(all, record.xTileCount, record.zTileCount);

        return
        [
            .. from y in Enumerable.Range(0, record.zTileCount)
               from x in Enumerable.Range(0, record.xTileCount)
               select MapModuleResourceMgr.ReadOnce(MapCoreDef.GetBigTileDataPath(folder, x, y)) is { } file
                   ? BigTileFiles.ReadOne(file)
                   : null,
        ];
    }
}
