namespace Skeln.Map;

partial class TileGridLayerData
{
    /// <summary>What stood on the tile goes at once. In view the new things come like those of a tile that has just been reached.</summary>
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

    /// <summary>Steps that still wait for its objects find them no more, since the next ones get other ids.</summary>
    void ClearTile(int index)
    {
        for (int lod = 0; lod < GetBigTileData(index)?.lodCount; lod++)
            map.RemoveFrameAction(updateActionQueueIndex, FrameActionUpdateTileObjects.MakeActionKey(index, lod, UpdateActionType));

        while (tileChildren[index] is { } last) RemoveTileObject(last);
    }

    /// <summary>Whoever stands there takes the place among the new things, too.</summary>
    void SettleAgain(int x, int y)
    {
        foreach (var (npcID, settler) in npcTakenIDs.ToArray())
        {
            if (!GetViewRect(settler.Ground).Contains(x, y)) continue;

            var center = settler.Center;
            float radius = settler.Radius;
            OnHideNPC(npcID);
            OnShowNPC(npcID, center, radius);
        }
    }
}
