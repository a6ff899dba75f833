namespace Skeln.Map;

/// <summary>Changes to the terrain, for map developers.</summary>
partial class BlendTerrainLayer
{
    /// <summary>Adds ground around the nearest corner of the grid, in each of the four tiles that meet there.</summary>
    public void PushTile(Vector3 worldPos, int tileType)
    {
        foreach (var (x, y, corner) in TilesAround(worldPos))
            Change(x, y, () => mLayerData!.PushTile(x, y, corner, tileType, 0, setAbsoluteValue: false, changeRandomTile: true));
    }

    /// <summary>Removes the ground around the nearest corner of the grid, in each of the four tiles that meet there.</summary>
    public void PopTile(Vector3 worldPos)
    {
        foreach (var (x, y, corner) in TilesAround(worldPos))
            Change(x, y, () => mLayerData!.PopTile(x, y, corner));
    }

    /// <param name="tileIndex">The shape; 0 removes the tile.</param>
    public void SetTile(int x, int y, int tileIndex, int tileType, int subTypeIndex) => Change(x, y, () =>
    {
        if (tileIndex == 0)
            mLayerData!.ClearTile(x, y);
        else
            mLayerData!.PushTile(x, y, tileIndex, tileType, subTypeIndex, setAbsoluteValue: true, changeRandomTile: false);
    });

    public void ClearAllTiles()
    {
        for (int y = 0; y < verticalTileCount; y++)
        {
            for (int x = 0; x < horizontalTileCount; x++) SetTile(x, y, tileIndex: 0, tileType: 0, subTypeIndex: 0);
        }
    }

    /// <inheritdoc cref="BlendTerrainLayerData.GetPushTileResult"/>
    public (int Index, int SubType)? GetPushTileResult(
        int x, int y, int tileIndex, int tileType, bool changeRandomTile, IReadOnlyCollection<int>? excludedTileIndices = null) =>
        mLayerData!.GetPushTileResult(x, y, tileIndex, tileType, changeRandomTile, excludedTileIndices);

    /// <summary>Makes the grid a square that covers <paramref name="newWidth"/>. Its contents stay in the centre.</summary>
    /// <param name="useLayerOffset">Whether to centre the grid on the map.</param>
    /// <returns>False if the grid already has this width.</returns>
    public override bool Resize(float newWidth, float newHeight, bool useLayerOffset)
    {
        int newSize = (int)MathF.Ceiling(newWidth / tileWidth);
        if (newSize == horizontalTileCount) return false;

        mLayerData!.Resize(newSize, useLayerOffset);
        mLayerView!.SetSize();
        mLayerData.RefreshObjectsInViewport();
        return true;
    }

    /// <summary>Returns the four tiles that meet at the nearest corner of the grid, each with the bit for its corner there.</summary>
    IEnumerable<(int X, int Y, int Corner)> TilesAround(Vector3 worldPos)
    {
        var within = (worldPos - layerOffset).XZ / new Vector2(tileWidth, tileHeight);
        int x = (int)MathF.Ceiling(within.X - .5f);
        int y = (int)MathF.Ceiling(within.Y - .5f);
        return
        [
            (x - 1, y - 1, TerrainTemplateGroup.FarRight),
            (x, y - 1, TerrainTemplateGroup.FarLeft),
            (x - 1, y, TerrainTemplateGroup.NearRight),
            (x, y, TerrainTemplateGroup.NearLeft),
        ];
    }

    void Change(int x, int y, Action change)
    {
        int lod = GetCurrentLOD();
        if (GetTile(x, y) is { } before && before.IsObjActive()) mLayerView!.HideObject(before, x, y, lod);
        change();
        if (GetTile(x, y) is { } after && after.IsObjActive()) mLayerView!.ShowObject(after, x, y, lod);
    }
}
