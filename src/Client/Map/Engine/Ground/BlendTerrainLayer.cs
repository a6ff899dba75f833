namespace Skeln.Map;

/// <summary>
/// The terrain. From close up it shows a grid of tiles, from further away the larger tiles of a separate file, and finally a single tile
/// for the whole map. The change to that last tile and back is a transition.
/// </summary>
public partial class BlendTerrainLayer : MapDataLayer<BlendTerrainLayerData, BlendTerrainLayerView>, IBlendTerrainLayer
{
    readonly BlendTerrainLODTransition transition = new();

    public MapLayerLODConfig? lodConfig => mLayerData?.lodConfig;

    /// <summary>The rotation of the larger tiles of the last levels.</summary>
    protected virtual Quaternion FarTileRotation =>
        MapModule.wrongGroundLODOrientation ? Quaternion.FromEuler(new(0, 180, 0)) : Quaternion.Identity;

    public override void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting)
    {
        if (layerData is not config.BlendTerrainLayerData record) return;

        var map = Map.currentMap!;
        var levels = MapLayerLODConfig.From(record.config) ?? new();
        bool hasFarLevels = levels.lodConfigs.Length > 1 && record.useGeneratedLOD;
        var far = hasFarLevels ? TerrainLODData.Load($"{map.dataFolder}/{MapCoreDef.MAP_LOD_DATA_FILE_NAME}") : null;

        var origin = OriginOf(record, setting);
        var header = new MapLayerDataHeader(
            record.id, record.name, record.rows, record.cols, record.tileWidth, record.tileHeight, GridType.Rectangle, origin);
        List<ModelData?[,]> farTiles = far == null ? [] : [.. far.grids.Select(grid => TilesOf(grid, far.paths))];
        mLayerData = new(header, levels, farTiles, far?.settings ?? []);
        AddTiles(record);

        mLayerView = new(mLayerData);
        mLayerView.active = record.active;
        mLayerView.root.Transform.Position = mLayerView.root.Transform.Position with { Y = record.layerPosition.Y };
        mLayerData.SetTerrainObjectActiveCallback(mLayerView.OnObjectActiveStateChange);
        if (record.useTileHeight) mLayerView.PreprocessHeightMeshies(record.usedTileTemplatePaths);
        map.AddMapLayer(this);
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        transition.OnDestroy();
    }

    public override bool UpdateViewport(Rect newViewport, float newCameraZoom)
    {
        bool lodChanged = mLayerData!.UpdateViewport(newViewport, newCameraZoom);
        if (lodChanged) OnLODChange(mLayerData.lastLOD, mLayerData.currentLOD, Map.currentMap!.viewCenter);
        CheckCustomLODSwitchEvent();
        return lodChanged;
    }

    public virtual bool HasTile(int x, int y) => GetTile(x, y) != null;
    public BlendTerrainTileData? GetTile(int x, int y) => mLayerData!.GetTile(x, y);
    public int GetLODFromCameraHeight(float cameraHeight) => mLayerData!.GetLODFromCameraHeight(cameraHeight);
    public Vector3 FromCoordinateToWorldPosition(int x, int y) => mLayerData!.FromCoordinateToWorldPosition(x, y);
    public string? GetTileTemplatePath(int x, int y, int lod) => GetTile(x, y)?.GetAssetPath(lod);

    /// <summary>Returns the template paths of the grid's tiles, without duplicates.</summary>
    public List<string> GetUsedTileTemplates() =>
        [.. mLayerData!.tiles.OfType<BlendTerrainTileData>().Select(tile => tile.GetAssetPath(0)).Distinct()];

    /// <summary>Returns 0 where the terrain has no heights.</summary>
    public float GetHeightAtPos(float x, float z)
    {
        var place = new Vector3(x, 0, z);
        var (column, row) = mLayerData!.FromWorldPositionToCoordinate(place);
        if (GetTile(column, row) is not { resolution: > 0 } tile) return 0;

        var within = place - FromCoordinateToWorldPosition(column, row);
        return tile.GetHeightAtPos(within.X, within.Z, tileWidth / tile.resolution);
    }

    /// <summary>Also starts a transition when the camera passes this height, regardless of the level. 0 for none.</summary>
    public void SetLODSwitchHeight(float cameraHeight) => transition.lodSwitchHeight = cameraHeight;

    public void SetLODSwitchHandler(IGroundLayerLODSwitchTransitionHandler? handler) => transition.lodSwitchHandler = handler;
    public void EnableLODSwitchTransition(bool enable) => transition.IsEnabled = enable;

    /// <summary>Starts a transition to the level for this height, even if it isn't the last one.</summary>
    public void ForceLODSwitchTransition(Vector3 newViewCenter, float targetCameraHeight)
    {
        // Without a handler there is no transition, and the ground stays as it is.
        if (transition.lodSwitchHandler != null)
            StartTransition(mLayerData!.currentLOD, GetLODFromCameraHeight(targetCameraHeight), newViewCenter, targetCameraHeight);
    }

    public void UpdateLODTransition()
    {
        bool hasEnded = transition.Update();
        if (!hasEnded) return;

        bool wentUp = transition.startLOD < transition.endLOD;
        if (wentUp) mLayerView!.active = false;
        if (transition.IsReversed) StartTransition(transition.endLOD, mLayerData!.currentLOD, Map.currentMap!.viewCenter);
    }

    void CheckCustomLODSwitchEvent()
    {
        float border = transition.lodSwitchHeight;
        if (border <= 0 || !transition.FollowsCamera) return;

        float before = MapCameraMgr.lastCameraHeight;
        float now = MapCameraMgr.currentCameraHeight;
        bool rises = before < border && border < now;
        bool falls = now < border && border < before;
        if (rises || falls)
            StartTransition(mLayerData!.currentLOD, mLayerData.currentLOD + (rises ? 1 : -1), Map.currentMap!.viewCenter);
    }

    void OnLODChange(int lastLOD, int curLOD, Vector3 newViewCenter)
    {
        if (!transition.FollowsCamera) return;

        bool needsTransition = mLayerData!.IsOneTileLOD(Math.Max(lastLOD, curLOD));
        if (!needsTransition)
            mLayerView!.active = true;
        else if (transition.started)
            transition.Reverse();
        else
            StartTransition(lastLOD, curLOD, newViewCenter);
    }

    /// <summary>Does nothing while another transition is under way.</summary>
    void StartTransition(int lastLOD, int curLOD, Vector3 newViewCenter, float forceToCameraHeight = 0)
    {
        if (transition.started) return;

        if (curLOD < lastLOD) mLayerView!.active = true;
        transition.Start(lastLOD, curLOD, forceToCameraHeight, newViewCenter);
    }

    void AddTiles(config.BlendTerrainLayerData record)
    {
        mLayerData!.isLoading = true;
        for (int i = 0; i < record.tiles.Length; i++)
        {
            if (record.tiles[i] is not { } tile) continue;

            mLayerData.PushTile(
                i % record.cols, i / record.cols, tile.index, tile.type, tile.subTypeIndex, setAbsoluteValue: true, changeRandomTile: false,
                record.getGroundHeightInGame ? tile.heights : null, hasHeightData: tile.heights.Length > 0);
        }

        mLayerData.isLoading = false;
    }

    ModelData?[,] TilesOf(TerrainLODData.Grid grid, string[] paths)
    {
        var map = Map.currentMap!;
        var tiles = new ModelData?[grid.rows, grid.cols];
        for (int i = 0; i < grid.tiles.Length; i++)
        {
            var (position, path) = grid.tiles[i];
            int id = map.nextCustomObjectID;
            var template = map.GetOrCreateModelTemplate(id, paths[path], tileModelTemplate: false, preload: true);
            tiles[i / grid.cols, i % grid.cols] =
                new(id, ObjectFlag.kAddToObjectList, position, FarTileRotation, Vector3.One, template, calculateBounds: false);
        }

        return tiles;
    }
}
