/*
 * Builds the fog from the map's record and passes edits, queries and selections on to the layer's
 * data, which notifies the view. Load must come first with a split fog record: for another kind it
 * returns early, and the methods that use mLayerData have nothing to work on.
 */
namespace Skeln.Map;

/// <summary>The fog of war.</summary>
public sealed class SplitFogLayer : MapDataLayer<SplitFogLayerData, SplitFogLayerView>
{
    public override void Load(config.MapLayerData? layerData, MapManager.MapSetting? setting)
    {
        if (layerData is not config.SplitFogLayerData record) return;

        var origin = OriginOf(record, setting);
        var header = new MapLayerDataHeader(
            record.id, record.name, record.rows, record.cols, record.tileWidth, record.tileHeight, GridType.Rectangle, origin);
        mLayerData = new(header, MapLayerLODConfig.From(record.config));
        mLayerView = new(mLayerData, record);
        // The view is built from the data, so it can only be attached now, but it must be there
        // before fogHeight is set, because that setter calls it at once.
        mLayerData.View = mLayerView;
        mLayerView.active = record.active;
        mLayerData.fogHeight = record.fogHeight;
        mLayerData.InitSplit(record.tiles);
        Map.currentMap!.AddMapLayer(this);
    }

    public void SetTile(int x, int y, int tileType)
    {
        if (tileType == 0)
            mLayerData!.ClearTile(x, y);
        else
            mLayerData!.PushTile(x, y, tileType, setAbsoluteValue: true);
    }

    /// <summary>
    /// Adds to the corners that are still covered: pushing 4 onto 3 gives 7, whereas SetTile would
    /// leave 4.
    /// </summary>
    public void PushTile(int x, int y, int tileType) => mLayerData!.PushTile(x, y, tileType, setAbsoluteValue: false);

    /// <inheritdoc cref="SplitFogLayerData.GetPushTileResult"/>
    public int? GetPushTileResult(int x, int y, int tileType) => mLayerData!.GetPushTileResult(x, y, tileType);

    public void PopTile(int x, int y, int tileType) => mLayerData!.PopTile(x, y, tileType);
    public void PopTiles(Vector3 worldPosition) => mLayerData!.PopTiles(worldPosition);

    /// <summary>Opens the corners of the grid within a rectangle of tiles. A single row or column has none.</summary>
    public void PopTiles(int x, int y, int width, int height)
    {
        // Starts at 1 to skip the outer edge: 3 by 2 tiles have 2 * 1 = 2 inner corners.
        for (int row = 1; row < height; row++)
        {
            for (int column = 1; column < width; column++)
                PopTiles(mLayerData!.FromCoordinateToWorldPosition(x + column, y + row));
        }
    }

    public int GetTile(int x, int y) => mLayerData!.GetTileType(x, y);
    public void Select(int x, int y, int width, int height) => mLayerData!.Select(x, y, width, height);
    public void HideSelection() => mLayerData!.HideSelection();

    /// <summary>Shows changes of the mask, which is only visible from far away.</summary>
    public void UpdateMask()
    {
        // Up close the change stays marked, and the data passes it on when the zoom next changes
        // to a farther level.
        if (GetCurrentLOD() > 0) mLayerData!.UpdateMask();
    }
}
