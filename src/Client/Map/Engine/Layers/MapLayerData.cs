namespace Skeln.Map;

public readonly record struct MapLayerDataHeader(
    int layerID, string name, int rows, int cols, float tileWidth, float tileHeight, GridType gridType, Vector3 origin);

/// <summary>A layer's grid and its levels of detail.</summary>
public abstract class MapLayerData : BaseObject
{
    readonly MapLayerCoordinateConverter converter;

    protected MapLayerData(MapLayerDataHeader header, MapLayerLODConfig? config) : base(header.layerID, ObjectFlag.kAddToObjectList)
    {
        name = header.name;
        verticalTileCount = header.rows;
        horizontalTileCount = header.cols;
        tileWidth = header.tileWidth;
        tileHeight = header.tileHeight;
        gridType = header.gridType;
        layerOffset = header.origin;
        lodConfig = config;
        converter = MapLayerCoordinateConverter.For(this);
    }

    public string name { get; set; }
    public bool active { get; private set; } = true;
    public int verticalTileCount { get; protected set; }
    public int horizontalTileCount { get; protected set; }

    /// <summary>A tile's size along x.</summary>
    public float tileWidth { get; protected set; }

    /// <summary>A tile's size along z.</summary>
    public float tileHeight { get; protected set; }

    public GridType gridType { get; }

    /// <summary>The corner of the first tile.</summary>
    public Vector3 layerOffset { get; protected set; }

    public MapLayerLODConfig? lodConfig { get; set; }
    public int currentLOD { get; set; }

    /// <summary>The level before the last change.</summary>
    public int lastLOD { get; private set; }

    public int lodCount => lodConfig?.lodConfigs.Length ?? 0;

    /// <summary>The zoom of the last call of <see cref="FollowZoom"/>, even if levels of detail are disabled.</summary>
    public float LastZoom { get; private set; }

    protected Rect2D AllCells => Rect2D.Grid(horizontalTileCount, verticalTileCount);

    public abstract void RefreshObjectsInViewport();
    public abstract bool UpdateViewport(Rect newViewport, float newZoom);
    public abstract bool Contains(int objectID);

    public virtual void SetActive(bool value) => active = value;

    /// <summary>Applies a zoom if it has changed since the last call.</summary>
    /// <returns>Whether the level of detail has changed.</returns>
    protected bool FollowZoom(float newZoom)
    {
        bool lodChanged = !Utils.Approximately(newZoom, LastZoom) && SetZoom(newZoom);
        LastZoom = newZoom;
        return lodChanged;
    }

    /// <returns>Whether the level has changed.</returns>
    public virtual bool SetZoom(float zoom)
    {
        if (lodConfig == null || Map.currentMap is not { enableLOD: true } map) return false;

        int level = lodConfig.GetLODLevel(currentLOD, zoom);
        if (level == currentLOD) return false;

        lastLOD = currentLOD;
        currentLOD = level;
        map.OnMapLayerLODChanged(name, level);
        return true;
    }

    public int GetLODFromCameraHeight(float cameraHeight) => lodConfig!.GetLODFromZoom(Map.currentMap!.CalculateCameraZoom(cameraHeight));

    /// <summary>Returns the camera height at which a level starts, or 0 for an unknown level.</summary>
    public float GetLODHeight(int lod) =>
        lodConfig?.GetLOD(lod) is { } level ? Map.currentMap!.CalculateCameraHeightFromZoom(level.changeZoom) : 0;

    /// <summary>Whether nothing is shown at that level.</summary>
    public bool IsHidden(int lod) => lodConfig?.GetLOD(lod) is { hideObject: true };

    public Vector2Int FromWorldPositionToCoordinate(Vector3 position) => converter.FromWorldPositionToCoordinate(position);

    public Vector2Int FromWorldPositionToCoordinateUpperBounds(Vector3 position) =>
        converter.FromWorldPositionToCoordinateUpperBounds(position);

    public Vector2Int FromScreenToCoordinate(Vector2 screenPos, Camera camera) => converter.FromScreenToCoordinate(screenPos, camera);

    /// <summary>Returns the corner of a rectangular tile, or the centre of a hexagon.</summary>
    public Vector3 FromCoordinateToWorldPosition(int x, int y) => converter.FromCoordinateToWorldPosition(x, y);

    public Vector3 FromCoordinateToWorldPositionCenter(int x, int y, int width = 1, int height = 1) =>
        converter.FromCoordinateToWorldPositionCenter(x, y, width, height);

    /// <summary>Returns the width of this many columns; 0 for all columns.</summary>
    public float GetLayerWidthInMeter(int width = 0) => converter.GetLayerWidthInMeter(width > 0 ? width : horizontalTileCount);

    /// <summary>Returns the height of this many rows; 0 for all rows.</summary>
    public float GetLayerHeightInMeter(int height = 0) => converter.GetLayerHeightInMeter(height > 0 ? height : verticalTileCount);

    /// <summary>Returns the tiles that an area touches, as if the grid had no limits.</summary>
    protected Rect2D CellsOf(Rect area)
    {
        var (left, low) = FromWorldPositionToCoordinate(area.Min.OnGround);
        var (right, high) = FromWorldPositionToCoordinate(area.Max.OnGround);
        return new(left, low, right, high);
    }

    /// <summary>Returns the tiles of the grid that an area touches.</summary>
    protected Rect2D CellsIn(Rect area) => CellsOf(area).GetIntersection(AllCells);
}
