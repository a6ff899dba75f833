namespace Skeln.Map;

/// <summary>Puts other things on a tile while the map is shown.</summary>
partial class TileGridLayerData
{
    /// <summary>Removes what stood on the tile at once. In view, the new things come like those of a tile just reached.</summary>
    /// <param name="tile">Null for bare land.</param>
    protected void ExchangeTile(int x, int y, ITileData? tile)
    {
        if ((uint)x >= horizontalTileCount || (uint)y >= verticalTileCount) return;

        int index = GetTileIndex(x, y);
        ClearTile(index);
        bigTileDatas[index] = tile;
        tileObjectIDs[index] = ReserveIDs(tile);
        if (tile == null) return;

        SettleAgain(x, y);
        if (GetViewRect(lastViewport).Contains(x, y))
            map.AddFrameAction(actionQueueIndex, TileAction(index, currentLOD, visible: true), addFirst: false);
    }

    /// <summary>Removes all objects of a tile. Steps that still wait for them do nothing, since the next objects get other ids.</summary>
    void ClearTile(int index)
    {
        for (int lod = 0; lod < GetBigTileData(index)?.lodCount; lod++)
            map.RemoveFrameAction(updateActionQueueIndex, FrameActionUpdateTileObjects.MakeActionKey(index, lod, UpdateActionType));

        while (tileChildren[index] is { } last) RemoveTileObject(last);
    }
}
