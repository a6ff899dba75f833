/*
 * Defines how the layers of a map are laid out in its file, with one description per layer type
 * that serves for both reading and writing. The wrapper made by Layer or Ground handles the
 * version, a presence flag, the id, the name and the origin, then hands over to the method for
 * that layer type. Those methods share helpers for grids, objects and levels. The order of the
 * calls is the file format, so swapping two of them makes existing files unreadable. Grid sizes
 * and levels come early because later fields take their counts from them.
 */
namespace Skeln.Map.config;

static partial class MapSections
{
    /// <summary>
    /// To add a field to a section, raise its newest version and handle the field at the end of its
    /// method, behind a check of the version. Anywhere else, it would shift the bytes that follow
    /// it in older files.
    /// </summary>
    static Section[] Layers =>
    [
        Layer<GridModelLayerData>(MapDataSectionType.GridModelLayer, newest: 2, GridModels),
        Layer<ModelLayerData>(MapDataSectionType.ModelLayer, newest: 2, (s, layer, version) =>
        {
            Objects(s, layer);
            Levels(s, layer);
            if (version >= 2) LevelTextures(s, layer);
        }),
        Layer<CircleBorderLayerData>(MapDataSectionType.CircleBorderLayer, newest: 2, CircleBorder),
        Ground<BlendTerrainLayerData>(MapDataSectionType.BlendTerrainLayer, newest: 11, BlendedGround),
        Ground<SimpleBlendTerrainLayerData>(MapDataSectionType.SimpleBlendTerrainLayer, newest: 3, SimpleGround),
        Ground<TileBlockTerrainLayerData>(MapDataSectionType.TileBlockTerrainLayer, newest: 1, BlockGround),
        Layer<RailwayLayerData>(MapDataSectionType.RailwayLayer, newest: 2, Railway),
        Layer<LODLayerData>(MapDataSectionType.LODLayer, newest: 2, (s, layer, version) =>
        {
            s.Value(ref layer.mapWidth);
            s.Value(ref layer.mapHeight);
            Levels(s, layer);
            if (version >= 2) LevelTextures(s, layer);
        }),
        Layer<RiverLayerData>(MapDataSectionType.PolygonRiverLayer, newest: 2, Rivers),
        Layer<GridModelLayerData2>(MapDataSectionType.GridModelLayer2, newest: 1, Decoration),
        Layer<SplitFogLayerData>(MapDataSectionType.SplitFogLayer, newest: 1, Fog),
        Layer<CityTerritoryLayerData>(MapDataSectionType.CityTerritoryLayer, newest: 2, Territories),
        Layer<RuntimeRegionLayerData>(MapDataSectionType.RegionLayer, newest: 1, RegionLayer),
        Layer<RuntimeRegionColorLayerData>(MapDataSectionType.RegionColorLayer, newest: 1, RegionColors),
    ];

    /// <summary>Returns a section with one layer of this type.</summary>
    /// <param name="fields">Reads or writes the fields that follow the layer's origin. Receives the section's version.</param>
    static Section Layer<T>(MapDataSectionType type, int newest, Action<MapStream, T, int> fields) where T : MapLayerData, new()
    {
        // A map without such a layer gets no section: its entry in the table stays -1, which the
        // reader skips.
        return new(type, Describe, data => data.map.GetMapLayer(typeof(T)) != null);

        void Describe(MapStream s, GridwrightData data)
        {
            int version = VersionOf(s, newest);
            // When writing, the flag is true, because sections without a layer have already been
            // left out. When reading, a false flag ends the section and adds no layer.
            if (!FlagOf(s, value: true)) return;

            // When writing, the layer can't be null here, since the section's condition has
            // already found it.
            var layer = s.IsReading ? new T() : (T)data.map.GetMapLayer(typeof(T))!;
            Id(s, layer);
            s.Text(ref layer.name);
            s.Value(ref layer.origin);
            fields(s, layer, version);
            // The layer joins the map only after its last field has been read, so damaged data
            // that throws halfway leaves no partial layer in the list.
            if (s.IsReading) data.map.mapLayers = [.. data.map.mapLayers, layer];
        }
    }

    /// <summary>Like <see cref="Layer"/>, but if a file has several types of terrain, only the first one is loaded.</summary>
    static Section Ground<T>(MapDataSectionType type, int newest, Action<MapStream, T, int> fields) where T : MapLayerData, new()
    {
        var section = Layer(type, newest, fields);
        // The copy keeps the type and the condition of the section and only replaces what handles
        // its fields.
        return section with { Fields = Describe };

        void Describe(MapStream s, GridwrightData data)
        {
            // Looks for the two kinds of terrain that Layers lists ahead of block ground. Another
            // kind listed before the last one would have to be added here.
            bool hasGround = Array.Exists(data.map.mapLayers, layer => layer is BlendTerrainLayerData or SimpleBlendTerrainLayerData);
            // Leaving a section unread does no harm to the ones after it, because the reader jumps
            // to the start of each section by the table. Writing skips nothing here.
            if (!s.IsReading || !hasGround) section.Fields(s, data);
        }
    }

    static void GridModels(MapStream s, GridModelLayerData layer, int version)
    {
        Grid(s, layer);
        s.Value(ref layer.gridType);
        // The grid sizes give the number of cells, so Grid has to run first. An empty cell takes
        // only its flag, hence the minimum of 1: a grid of 2 by 3 with one model has five lone
        // flags and one that is followed by a model.
        s.ItemsOf(layer.zTileCount * layer.xTileCount, ref layer.objects, minSize: 1, (ref GridModelData? item) =>
        {
            if (!FlagOf(s, item != null)) return;

            // Creates the object when reading and keeps the existing one when writing.
            item ??= new();
            Id(s, item);
            Place(s, item);
            s.Flag(ref item.isDefaultPosition);
            s.Value(ref item.modelTemplateID);
        });
        Levels(s, layer);
        if (version >= 2) LevelTextures(s, layer);
    }

    static void CircleBorder(MapStream s, CircleBorderLayerData layer, int version)
    {
        // The extra flag is stored at the end of each object, not in a run after all of them.
        Objects(s, layer, item => s.Flag(ref item.isAlwaysVisibleAtHigherLODs));
        Levels(s, layer);
        s.Value(ref layer.combineBorderLOD);
        if (version >= 2) LevelTextures(s, layer);
    }

    static void BlendedGround(MapStream s, BlendTerrainLayerData layer, int version)
    {
        Grid(s, ref layer.rows, ref layer.cols, ref layer.tileWidth, ref layer.tileHeight);
        s.ItemsOf(layer.rows * layer.cols, ref layer.tiles, minSize: 1, (ref BlendTerrainTileData? tile) =>
        {
            if (!FlagOf(s, tile != null)) return;

            tile ??= new();
            Id(s, tile);
            s.Value(ref tile.templateID);
            s.Value(ref tile.type);
            s.Value(ref tile.index);
        });
        Levels(s, layer);
        if (version >= 2) LevelTextures(s, layer);
        if (version >= 3) s.Flag(ref layer.useGeneratedLOD);
        if (version >= 4) Pictures(s, layer.tiles);
        // The level flags form a run of their own here, after the pictures. SimpleGround stores
        // the same field inside each level, so the two layouts can't share this part.
        if (version >= 5) EachLevel(layer, (ref MapLayerLODConfigItem level) => s.Value(ref level.flag));
        if (version >= 6) Heights(s, layer.tiles);

        // This flag is only used by the map editor.
        if (version >= 7) FlagOf(s, value: false);
        if (version >= 8)
            EachLevel(layer, (ref MapLayerLODConfigItem level) => s.Value(ref level.terrainLODTileCount));
        if (version >= 9)
        {
            s.Flag(ref layer.useTileHeight);
            s.Texts(ref layer.usedTileTemplatePaths);
        }

        if (version >= 10) s.Flag(ref layer.getGroundHeightInGame);
        if (version >= 11) s.Value(ref layer.layerPosition);
    }

    /// <summary>Reads or writes which variant of its picture each tile shows. The file also has a number for every empty cell.</summary>
    static void Pictures(MapStream s, BlendTerrainTileData?[] tiles)
    {
        foreach (var tile in tiles)
        {
            // An empty cell writes 0, and the number read for it is dropped. Reading it is still
            // necessary, or the numbers of later cells would go to the wrong tiles.
            int picture = tile?.subTypeIndex ?? 0;
            s.Value(ref picture);
            tile?.subTypeIndex = picture;
        }
    }

    static void Heights(MapStream s, BlendTerrainTileData?[] tiles)
    {
        foreach (var tile in tiles)
        {
            // Each cell has this flag, even an empty one. Writing sets it only for a tile with at
            // least one height, so the exception below can only come from a file that is being
            // read.
            if (!FlagOf(s, tile is { heights.Length: > 0 })) continue;
            if (tile == null) throw new InvalidDataException("It has heights where there is no ground.");

            s.Values(ref tile.heights);
        }
    }

    static void SimpleGround(MapStream s, SimpleBlendTerrainLayerData layer, int version)
    {
        s.Flag(ref layer.useGeneratedLOD);
        Grid(s, ref layer.rows, ref layer.cols, ref layer.tileWidth, ref layer.tileHeight);
        s.ValuesOf(layer.rows * layer.cols, ref layer.tiles);
        s.Texts(ref layer.tileTemplatePaths);
        // The flag belongs to each level, whereas the tile counts of version 2 follow after the
        // last level. With two levels, the file has both levels in full and then, further on, two
        // counts.
        Levels(s, layer, (ref MapLayerLODConfigItem level) => s.Value(ref level.flag));
        if (version >= 2)
            EachLevel(layer, (ref MapLayerLODConfigItem level) => s.Value(ref level.terrainLODTileCount));
        if (version >= 3) s.Value(ref layer.layerPosition);
    }

    static void BlockGround(MapStream s, TileBlockTerrainLayerData layer, int version)
    {
        s.Flag(ref layer.useGeneratedLOD);
        Grid(s, ref layer.rows, ref layer.cols, ref layer.tileWidth, ref layer.tileHeight);
        s.Values(ref layer.tileBlocks);
        // The stream method passed in decides the format of the values: an array of mappings for
        // each tile type here, a text in the next call.
        Mapping(s, ref layer.singleTileTypeAtlasUVMappings, s.Values);
        Mapping(s, ref layer.singleTileTypeAtlasMaterialMappings, s.Text);
        s.ValuesOf(layer.rows * layer.cols, ref layer.tiles);
        s.Texts(ref layer.tileTemplatePaths);
        Levels(s, layer, (ref MapLayerLODConfigItem level) =>
        {
            s.Value(ref level.flag);
            s.Value(ref level.terrainLODTileCount);
        });
    }

    static void Railway(MapStream s, RailwayLayerData layer, int version)
    {
        Objects(s, layer, rail =>
        {
            s.Value(ref rail.type);
            s.Flag(ref rail.isGroupLeader);
            s.Value(ref rail.groupID);
            s.Value(ref rail.railIndex);
            s.Value(ref rail.segmentIndex);
        });
        Levels(s, layer);
        // The minimum of 13 is the size of a group: 4 bytes each for the id, the leader and the
        // level, and 1 for the flag.
        s.Items(ref layer.lodGroups, minSize: 13, (ref ModelLODGroup group) =>
        {
            Id(s, group ??= new());
            s.Flag(ref group.combineModels);
            s.Value(ref group.leaderObjectID);
            s.Value(ref group.lod);
        });
        s.Value(ref layer.count);
        s.Value(ref layer.railWidth);
        s.Value(ref layer.railTotalLength);
        s.Value(ref layer.center);
        s.Value(ref layer.railTemplateLength);
        // Comes after the railway's own fields instead of right behind the levels, because it is
        // only there from version 2 on.
        if (version >= 2) LevelTextures(s, layer);
    }

    static void Rivers(MapStream s, RiverLayerData layer, int version)
    {
        s.Value(ref layer.width);
        s.Value(ref layer.height);
        s.Items(ref layer.objects, minSize: 24, (ref RiverData river) =>
        {
            Id(s, river ??= new());
            s.Value(ref river.position);
            s.Value(ref river.modelTemplateID);
            s.Value(ref river.hideLOD);
        });
        Levels(s, layer);
        if (version >= 2) LevelTextures(s, layer);
    }

    static void Decoration(MapStream s, GridModelLayerData2 layer, int version)
    {
        Grid(s, layer);
        // Only stores which cells have a tile. The objects in the tiles have their own format, in
        // BigTileFiles.
        s.ItemsOf(layer.zTileCount * layer.xTileCount, ref layer.tileIsNotEmpty, minSize: 1, s.Flag);
        // The render texture flag is part of each level in this section, so LevelTextures must not
        // be called as well.
        Levels(s, layer, (ref MapLayerLODConfigItem level) => s.Flag(ref level.useRenderTexture));
    }

    static void Fog(MapStream s, SplitFogLayerData layer, int version)
    {
        Grid(s, ref layer.rows, ref layer.cols, ref layer.tileWidth, ref layer.tileHeight);
        s.Value(ref layer.fogHeight);
        // The tiles are handled without a count from the grid, unlike the tiles of the terrain
        // layers.
        s.Values(ref layer.tiles);
        Levels(s, layer, (ref MapLayerLODConfigItem level) => s.Value(ref level.flag));
        s.Text(ref layer.fogLOD1TemplatePath);
        s.Text(ref layer.selectionMaterialPath);
        s.Text(ref layer.fogMaskTexPropertyName);
        s.Texts(ref layer.fogTileTemplatePaths);
    }

    static void Territories(MapStream s, CityTerritoryLayerData layer, int version)
    {
        Grid(s, ref layer.zTileCount, ref layer.xTileCount, ref layer.tileWidth, ref layer.tileHeight);
        s.Items(ref layer.territories, minSize: 40, (ref CityTerritoryData territory) =>
        {
            territory ??= new();
            // The file has a list of buildings where the territory has a single position. Writing
            // stores a list of one; reading keeps the first and ignores the rest, or takes the
            // zero vector if the list is empty.
            Vector3[] buildings = [territory.buildingPosition];
            s.Value(ref territory.territoryID);
            s.Values(ref buildings);
            s.Text(ref territory.assetPath);
            s.Value(ref territory.position);
            s.Area(ref territory.worldBounds);
            territory.buildingPosition = buildings.FirstOrDefault();
        });
        s.ValuesOf(layer.zTileCount * layer.xTileCount, ref layer.grids);
        // The levels of this section lack the shader field. Reading it anyway would take bytes
        // from the next level.
        Levels(s, layer, hasShader: false);
        if (version < 2) return;

        // The colours have no count of their own and follow the order of the territories read
        // above. In a file of version 1, the territories keep their initial colour.
        foreach (var territory in layer.territories) s.Value(ref territory.color);
    }

    static void RegionLayer(MapStream s, RuntimeRegionLayerData layer, int version)
    {
        // This section stores no levels, so helpers that go through the levels, such as EachLevel,
        // can't be used on this layer.
        layer.config = null;
        s.Value(ref layer.layerWidth);
        s.Value(ref layer.layerHeight);
        s.Items(ref layer.regions, minSize: 25, (ref RuntimeRegionData region) =>
        {
            region ??= new();
            s.Text(ref region.assetPath);
            s.Area(ref region.worldBounds);
            s.Value(ref region.number);
            OptionalText(s, ref region.borderLineTemplatePath);
        });
        OptionalText(s, ref layer.borderTemplatePath);
    }

    static void RegionColors(MapStream s, RuntimeRegionColorLayerData layer, int version)
    {
        layer.config = null;
        // The minimum of 28 is a sheet with an empty name and empty lists: three lengths and four
        // numbers of 4 bytes each.
        s.Items(ref layer.layers, minSize: 28, (ref RuntimeRegionColorSubLayerData sheet) =>
        {
            sheet ??= new();
            s.Text(ref sheet.name);
            s.Value(ref sheet.horizontalTileCount);
            s.Value(ref sheet.verticalTileCount);
            s.Value(ref sheet.tileWidth);
            s.Value(ref sheet.tileHeight);
            s.Values(ref sheet.regionIDs);
            s.Items(ref sheet.regions, minSize: 8, (ref RuntimeRegionColorData region) =>
            {
                s.ByteColor(ref region.color);
                s.Value(ref region.id);
            });
        });
    }

    static void Grid(MapStream s, GridObjectLayerData layer) =>
        Grid(s, ref layer.zTileCount, ref layer.xTileCount, ref layer.tileWidth, ref layer.tileHeight);

    /// <summary>
    /// Rows come before columns in the file. Callers with counts along z and x pass z as the rows.
    /// </summary>
    static void Grid(MapStream s, ref int rows, ref int columns, ref float tileWidth, ref float tileHeight)
    {
        s.Value(ref rows);
        s.Value(ref columns);
        s.Value(ref tileWidth);
        s.Value(ref tileHeight);
    }

    /// <summary>Reads or writes the size and the objects of a layer without a grid.</summary>
    static void Objects<T>(MapStream s, MapObjectLayerData<T> layer, Action<T>? more = null) where T : MapObjectData, new()
    {
        s.Value(ref layer.width);
        s.Value(ref layer.height);
        // The minimum of 22 is an object with default rotation and scale: 4 bytes for the id, 12
        // for the position, 2 for the flags and 4 for the template. A rotation adds 16 and a scale
        // 12.
        s.Items(ref layer.objects, minSize: 22, (ref T item) =>
        {
            Id(s, item ??= new());
            Place(s, item);
            s.Value(ref item.modelTemplateID);
            more?.Invoke(item);
        });
    }

    /// <summary>The file only contains the rotation and the scale if they differ from the defaults.</summary>
    static void Place(MapStream s, MapObjectData item)
    {
        s.Value(ref item.position);
        // The flag is true for the default. Reading then leaves the field alone, so a new object
        // has to start with the identity rotation and a scale of one.
        bool isUnturned = FlagOf(s, item.rotation == Quaternion.Identity);
        if (!isUnturned) s.Value(ref item.rotation);
        bool isUnscaled = FlagOf(s, item.scale == Vector3.One);
        if (!isUnscaled) s.Value(ref item.scale);
    }

    static void Levels(MapStream s, MapLayerData layer, MapStream.Field<MapLayerLODConfigItem>? more = null, bool hasShader = true)
    {
        layer.config ??= new();
        s.Items(ref layer.config.lodConfigs, minSize: 9, (ref MapLayerLODConfigItem level) =>
        {
            // A fresh level gives fields that this section or version doesn't contain their
            // initial values.
            if (s.IsReading) level = new();
            s.Value(ref level.changeZoom);
            s.Value(ref level.changeZoomThreshold);
            s.Flag(ref level.hideObject);
            if (hasShader) s.Value(ref level.shaderLOD);
            more?.Invoke(ref level);
        });
    }

    /// <summary>
    /// Levels has to run first, as it creates the array that this goes through.
    /// </summary>
    static void LevelTextures(MapStream s, MapLayerData layer) =>
        EachLevel(layer, (ref MapLayerLODConfigItem level) => s.Flag(ref level.useRenderTexture));

    /// <summary>Reads or writes a field that a later version has appended for each level.</summary>
    static void EachLevel(MapLayerData layer, MapStream.Field<MapLayerLODConfigItem> field)
    {
        // The loop goes by reference so that values read end up in the array itself. No count is
        // stored: with three levels, exactly three fields follow, so the array must have the
        // length that Levels has read.
        foreach (ref var level in layer.config!.lodConfigs.AsSpan()) field(ref level);
    }

    static void OptionalText(MapStream s, ref string text)
    {
        // If the flag is false when reading, the text keeps the value it had before the call.
        if (FlagOf(s, text != "")) s.Text(ref text);
    }

    static void Mapping<T>(MapStream s, ref Dictionary<int, T> mapping, MapStream.Field<T> value)
    {
        // The stream works on arrays, so the entries are copied out and the dictionary is built
        // anew afterwards, when writing as well.
        KeyValuePair<int, T>[] entries = [.. mapping];
        s.Items(ref entries, 2 * sizeof(int), (ref KeyValuePair<int, T> entry) =>
        {
            var (key, entryValue) = entry;
            s.Value(ref key);
            value(ref entryValue);
            entry = new(key, entryValue);
        });

        mapping = [];
        foreach (var (key, entryValue) in entries)
        {
            // A plain Add would throw an ArgumentException for a repeated key, which Load doesn't
            // catch. This way a damaged file is logged like any other.
            if (!mapping.TryAdd(key, entryValue))
                throw new InvalidDataException($"It contains tile type {key} twice.");
        }
    }
}
