namespace Skeln.Map;

/// <summary>Replaces the objects on a tile while the map is shown.</summary>
partial class TileGridLayerData
{
    /// <summary>
    /// Removes the old objects of a tile at once. If the tile is in view, the new ones appear as if it had just come into view.
    /// </summary>
    /// <param name="tile">Null for an empty tile.</param>
    protected void ReplaceTile(int x, int y, ITileData? tile)
    {
        if ((uint)x >= horizontalTileCount || (uint)y >= verticalTileCount) return;

        int index = GetTileIndex(x, y);
        ClearTile(index);
        bigTileDatas[index] = tile;
        tileObjectIDs[index] = ReserveIDs(tile);
        if (tile == null) return;

        ReapplySettlers(x, y);
        if (GetViewRect(lastViewport).Contains(x, y))
            map.AddFrameAction(actionQueueIndex, TileAction(index, currentLOD, visible: true), addFirst: false);
    }

    /// <summary>Removes all objects of a tile. Pending actions for them do nothing, because the next objects get other ids.</summary>
    void ClearTile(int index)
    {
        for (int lod = 0; lod < GetBigTileData(index)?.lodCount; lod++)
            map.RemoveFrameAction(updateActionQueueIndex, FrameActionUpdateTileObjects.MakeActionKey(index, lod, UpdateActionType));

        while (tileChildren[index] is { } last) RemoveTileObject(last);
    }
}
