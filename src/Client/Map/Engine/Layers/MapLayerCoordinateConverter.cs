/*
 * Turns world positions on the XZ plane into tile coordinates and back, with one implementation
 * for rectangles and one for hexagons. MapLayerData creates its converter through the factory
 * method and forwards its own conversion and size methods to it. Tile size and offset are read
 * from the layer at each call, so a resized layer keeps its converter. Results aren't limited to
 * the grid; a caller that needs that must clip them, as CellsIn does.
 */
namespace Skeln.Map;

/// <summary>Converts between world positions and the tiles of a layer.</summary>
abstract class MapLayerCoordinateConverter(MapLayerData layer)
{
    protected MapLayerData Layer => layer;
    protected float Width => layer.tileWidth;
    protected float Height => layer.tileHeight;

    /// <summary>
    /// Reads the grid type just once, so the layer's constructor must set it before calling this.
    /// Any type but Hexagonal gets rectangles.
    /// </summary>
    public static MapLayerCoordinateConverter For(MapLayerData layer) =>
        layer.gridType == GridType.Hexagonal
            ? new MapLayerXZHexagonalCoordinateConverter(layer)
            : new MapLayerXZRectangleCoordinateConverter(layer);

    public abstract Vector2Int FromWorldPositionToCoordinate(Vector3 position);
    public abstract Vector2Int FromWorldPositionToCoordinateUpperBounds(Vector3 position);
    public abstract Vector3 FromCoordinateToWorldPosition(int x, int y);
    public abstract Vector3 FromCoordinateToWorldPositionCenter(int x, int y, int width, int height);
    public abstract float GetLayerWidthInMeter(int columns);
    public abstract float GetLayerHeightInMeter(int rows);

    /// <summary>
    /// The screen point is projected onto the plane at height 0, whatever the height of the layer's
    /// offset.
    /// </summary>
    public Vector2Int FromScreenToCoordinate(Vector2 screenPos, Camera camera) =>
        FromWorldPositionToCoordinate(Utils.FromScreenToWorldPosition(camera, screenPos, planeHeight: 0));
}

sealed class MapLayerXZRectangleCoordinateConverter(MapLayerData layer) : MapLayerCoordinateConverter(layer)
{
    public override Vector2Int FromWorldPositionToCoordinate(Vector3 position)
    {
        // Floor rather than a plain cast, which rounds towards zero: with a width of 10, x = -5
        // gives tile -1, not 0.
        var tile = InTiles(position);
        return new((int)MathF.Floor(tile.X), (int)MathF.Floor(tile.Y));
    }

    public override Vector2Int FromWorldPositionToCoordinateUpperBounds(Vector3 position)
    {
        // A position on a tile's edge isn't rounded up: with a width of 10, x = 25 gives 3, but x
        // = 20 gives 2.
        var tile = InTiles(position);
        return new((int)MathF.Ceiling(tile.X), (int)MathF.Ceiling(tile.Y));
    }

    public override Vector3 FromCoordinateToWorldPosition(int x, int y) => Layer.layerOffset + new Vector3(Width * x, 0, Height * y);

    /// <summary>
    /// The middle of a block of tiles: 2 x 1 tiles of size 10 at (1, 0) start at x = 10 and give
    /// (20, 0, 5).
    /// </summary>
    public override Vector3 FromCoordinateToWorldPositionCenter(int x, int y, int width, int height) =>
        FromCoordinateToWorldPosition(x, y) + new Vector3(Width * width, 0, Height * height) / 2;

    public override float GetLayerWidthInMeter(int columns) => Width * columns;
    public override float GetLayerHeightInMeter(int rows) => Height * rows;

    Vector2 InTiles(Vector3 position) => (position - Layer.layerOffset).XZ / new Vector2(Width, Height);
}

/// <summary>Hexagons with a corner at the top. Odd rows are shifted to the right by half a tile. The layer's origin is ignored.</summary>
sealed class MapLayerXZHexagonalCoordinateConverter(MapLayerData layer) : MapLayerCoordinateConverter(layer)
{
    /// <summary>The distance from the middle to a corner.</summary>
    float Size => Height / 2;

    /// <summary>
    /// Subtracted when looking up a tile and added when placing one, so both directions must use
    /// the same shift.
    /// </summary>
    Vector3 FirstTileCenter => new(Width / 2, 0, Height / 2);

    public override Vector2Int FromWorldPositionToCoordinate(Vector3 position) => HexagonalUtils.TileAt(position - FirstTileCenter, Size);

    public override Vector2Int FromWorldPositionToCoordinateUpperBounds(Vector3 position) =>
        throw new NotSupportedException("Hexagons have no upper bounds.");

    public override Vector3 FromCoordinateToWorldPosition(int x, int y) => HexagonalUtils.CenterOf(x, y, Size) + FirstTileCenter;

    /// <summary>
    /// A single tile needs its own case, because the general formula takes the midpoint to the tile
    /// at (x + width, y + height), which for 1 x 1 is already another tile.
    /// </summary>
    public override Vector3 FromCoordinateToWorldPositionCenter(int x, int y, int width, int height) => (width, height) == (1, 1)
        ? FromCoordinateToWorldPosition(x, y)
        : (FromCoordinateToWorldPosition(x, y) + FromCoordinateToWorldPosition(x + width, y + height)) / 2;

    /// <summary>
    /// The extra half tile makes room for the shifted odd rows: 4 columns of width 10 take 45.
    /// </summary>
    public override float GetLayerWidthInMeter(int columns) => Width * columns + Width / 2;
    /// <summary>
    /// Rows interlock, so each one after the first adds only three quarters of its height: 3 rows
    /// of height 8 take 8 + 2 * 6 = 20.
    /// </summary>
    public override float GetLayerHeightInMeter(int rows) => Height + (rows - 1) * .75f * Height;
}
