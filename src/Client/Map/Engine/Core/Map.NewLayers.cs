/*
 * Adds layers at runtime by building the same kind of data record that a layer is loaded from, and
 * then loading the layer from it. Each public method fills in the part that is specific to its
 * type, and the grid layers first get their rows and columns from GridSizeOf. Create then adds the
 * id, the name and the origin, and loads the layer. The map's own data must be loaded before,
 * because its size and the new ids come from there.
 */
using Skeln.Map.config;

namespace Skeln.Map;

/// <summary>
/// Creates layers that aren't in the map's file. They are centred on the map and have a single level of detail. They are empty, except that
/// a grid of models loads the objects of the front layer if the map has any.
/// </summary>
partial class Map
{
    /// <param name="layerID">0 for a new id.</param>
    public GridModelLayer CreateGridModelLayer(
        string name, float layerWidth, float layerHeight, float tileWidth, float tileHeight, GridType gridType, int layerID = 0)
    {
        var (rows, cols) = GridSizeOf(layerWidth, layerHeight, tileWidth, tileHeight);
        // The array has one slot per tile, so its length must match the two tile counts. All slots
        // start as null.
        return Create(new GridModelLayer(), name, layerWidth, layerHeight, layerID, new config.GridModelLayerData
        {
            xTileCount = cols,
            zTileCount = rows,
            tileWidth = tileWidth,
            tileHeight = tileHeight,
            gridType = gridType,
            objects = new GridModelData?[rows * cols],
        });
    }

    /// <inheritdoc cref="CreateGridModelLayer"/>
    public ComplexGridModelLayer CreateComplexGridModelLayer(
        string name, float layerWidth, float layerHeight, float tileWidth, float tileHeight, int layerID = 0)
    {
        var (rows, cols) = GridSizeOf(layerWidth, layerHeight, tileWidth, tileHeight);
        // Unlike for the plain grid, no array of objects is passed, only the size of the grid and
        // its tiles.
        return Create(new ComplexGridModelLayer(), name, layerWidth, layerHeight, layerID, new config.ComplexGridModelLayerData
        {
            xTileCount = cols,
            zTileCount = rows,
            tileWidth = tileWidth,
            tileHeight = tileHeight,
        });
    }

    /// <inheritdoc cref="CreateGridModelLayer"/>
    public BlendTerrainLayer CreateBlendTerrainLayer(
        string name, float layerWidth, float layerHeight, float tileWidth, float tileHeight, int layerID = 0)
    {
        var (rows, cols) = GridSizeOf(layerWidth, layerHeight, tileWidth, tileHeight);
        // Rows and columns also determine the length of the tile array, whose entries all start as
        // null.
        return Create(new BlendTerrainLayer(), name, layerWidth, layerHeight, layerID, new config.BlendTerrainLayerData
        {
            rows = rows,
            cols = cols,
            tileWidth = tileWidth,
            tileHeight = tileHeight,
            tiles = new config.BlendTerrainTileData?[rows * cols],
        });
    }

    /// <inheritdoc cref="CreateGridModelLayer"/>
    public SplitFogLayer CreateSplitFogLayer(
        string name, float layerWidth, float layerHeight, float tileWidth, float tileHeight, int layerID = 0)
    {
        var (rows, cols) = GridSizeOf(layerWidth, layerHeight, tileWidth, tileHeight);
        // Every tile starts with the value 0. The property name of the mask texture is fixed here,
        // so callers can't choose it.
        return Create(new SplitFogLayer(), name, layerWidth, layerHeight, layerID, new config.SplitFogLayerData
        {
            rows = rows,
            cols = cols,
            tileWidth = tileWidth,
            tileHeight = tileHeight,
            tiles = new int[rows * cols],
            fogMaskTexPropertyName = "_MaskTex",
        });
    }

    /// <inheritdoc cref="CreateGridModelLayer"/>
    public ModelLayer CreateModelLayer(string name, float width, float height, int layerID = 0) =>
        Create(new ModelLayer(), name, width, height, layerID, new config.ModelLayerData { width = width, height = height });

    /// <inheritdoc cref="CreateGridModelLayer"/>
    public CircleBorderLayer CreateCircleBorderLayer(string name, float width, float height, int layerID = 0) =>
        Create(new CircleBorderLayer(), name, width, height, layerID, new config.CircleBorderLayerData { width = width, height = height });

    /// <inheritdoc cref="CreateGridModelLayer"/>
    public RailwayLayer CreateRailwayLayer(
        string name, float width, float height, int railCount, float railTotalLength, float railTemplateLength, float railWidth,
        Vector3 center, int layerID = 0) =>
        Create(new RailwayLayer(), name, width, height, layerID, new config.RailwayLayerData
        {
            width = width,
            height = height,
            count = railCount,
            railTotalLength = railTotalLength,
            railTemplateLength = railTemplateLength,
            railWidth = railWidth,
            center = center,
        });

    /// <summary>
    /// Rows come from the height and columns from the width. Both are rounded up, so that a partly
    /// covered tile still counts: a layer of 100 x 50 with tiles of 30 x 20 gets 3 rows and 4
    /// columns, and its grid spans 120 x 60.
    /// </summary>
    static (int Rows, int Cols) GridSizeOf(float width, float height, float tileWidth, float tileHeight) =>
        ((int)MathF.Ceiling(height / tileHeight), (int)MathF.Ceiling(width / tileWidth));

    /// <summary>Loading the layer also adds it to the map.</summary>
    T Create<T>(T layer, string name, float width, float height, int layerID, config.MapLayerData record) where T : MapLayerBase
    {
        // An id given by the caller is used as it is. Only 0 takes a new one, which is negative.
        record.id = layerID != 0 ? layerID : nextCustomObjectID;
        record.name = name;
        // Half of the space that is left goes on each side: on a map 1000 wide, a layer 600 wide
        // starts at x = 200. A layer that is larger than the map gets a negative origin, such as
        // -100 for a width of 1200. This uses the requested size, not the size rounded up to whole
        // tiles.
        record.origin = new((mapWidth - width) / 2, 0, (mapHeight - height) / 2);
        // The record has to be complete at this point, because it is how the layer receives its
        // id, name and origin.
        layer.Load(record, null);
        return layer;
    }
}
