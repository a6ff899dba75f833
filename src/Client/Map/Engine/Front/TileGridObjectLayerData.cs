/*
 * Adapts the tile grid logic of the base class to two layers by supplying the pooled objects and
 * frame actions it asks for. In the front layer, cells refer to a list of tiles by index, with
 * negative numbers for empty cells, so several cells can share one tile. Objects of the decoration
 * layer also carry a view id, which links the entries of one object in several tiles, and a
 * collision mark. What RequireObject hands out must go back through Release of the same class, as
 * each class has its own pool.
 */
namespace Skeln.Map;

/// <summary>The objects of the front layer.</summary>
public sealed class TileGridObjectLayerData(
    MapLayerDataHeader header, MapLayerLODConfig? config, KeepScaleConfig? scale, OptimizedTileFile file)
    : TileGridLayerData(header, config, scale, file.templates, [.. file.cells.Select(tile => tile < 0 ? null : file.tiles[tile])])
{
    protected override FrameActionType ViewportActionType => FrameActionType.UpdateFrontLayerViewport;
    protected override FrameActionType UpdateActionType => FrameActionType.UpdateTileObjects;

    /// <summary>Adds the tiles in view to the list.</summary>
    public void GetTilesInViewport(List<ObstacleDisplayInfo> tiles)
    {
        // Earlier entries of the list stay, and cells without a tile are left out. A tile that is
        // used by several cells is added once for each of them in view: cells with the indices 4,
        // -1 and 4 give two entries for tile 4, each with the middle of its own cell.
        var seen = GetViewRect(Map.currentMap!.viewport);
        foreach (var (x, y) in seen)
        {
            if (GetBigTileData(x, y) is OptimizedTileData tile)
                tiles.Add(new(tile, FromCoordinateToWorldPositionCenter(x, y)));
        }
    }

    /// <summary>Replaces the objects on a tile. Does nothing outside the grid.</summary>
    public void AddObjectDataInternal(OptimizedTileData tileData, int x, int y) => ReplaceTile(x, y, tileData);

    /// <summary>Removes the objects from a tile.</summary>
    public void RemoveObjectDataInternal(int x, int y) => ReplaceTile(x, y, null);

    protected override TileObjectData RequireObject(int tileIndex, int lod, int index) => TileObjectDataPool.Require();
    protected override void Release(TileObjectData tileObject) => TileObjectDataPool.Release(tileObject);

    /// <summary>
    /// This factory and those below take the same arguments as their counterparts in the decoration
    /// layer, but create other action types. An action added to one layer needs its own version in
    /// the other.
    /// </summary>
    protected override FrameAction ViewportAction(Rect oldViewport, Rect newViewport, float newZoom) =>
        FrameActionUpdateFrontLayerViewport.Require(this, oldViewport, newViewport, newZoom);

    protected override FrameAction TileAction(int tileIndex, int lod, bool visible) =>
        FrameActionSetFrontTileVisibility.Require(this, tileIndex, lod, visible);

    protected override FrameAction AddAction(int objectID, int tileIndex, int lod, int index) =>
        FrameActionAddTileObject.Require(this, objectID, tileIndex, lod, index);

    protected override FrameAction RemoveAction(TileObjectData tileObject) => FrameActionRemoveTileObject.Require(this, tileObject);
    protected override FrameAction UpdateAction(int tileIndex, int lod) => FrameActionUpdateTileObjects.Require(this, tileIndex, lod);
    protected override FrameAction UpdateObjectAction(int objectID) => FrameActionUpdateTileObject.Require(this, objectID);
    protected override FrameAction CullAction() => FrameActionUpdateTileObjectCull.Require(this);
    protected override FrameAction OverlapAction(long npcID) => FrameActionCheckDecorationObjectOverlap.Require(this, npcID);
}

/// <param name="position">The middle of the tile.</param>
public readonly record struct ObstacleDisplayInfo(OptimizedTileData tileData, Vector3 position);

/// <summary>
/// The objects of the decoration layer. An object that extends over several tiles is listed in each of them, but shown once.
/// </summary>
public sealed class TileGridObjectLayerData2(
    MapLayerDataHeader header, MapLayerLODConfig? config, KeepScaleConfig? scale, TileTemplates templates, ComplexGridBigTileData?[] tiles)
    : TileGridLayerData(header, config, scale, templates, tiles)
{
    protected override FrameActionType ViewportActionType => FrameActionType.UpdateFrontLayerViewport2;
    protected override FrameActionType UpdateActionType => FrameActionType.UpdateTileObjects2;

    /// <summary>
    /// Depends on the object's position alone, so the entries of an object in several tiles all
    /// lead to the same coordinate as long as they have the same position.
    /// </summary>
    public Vector2Int GetObjectCoordinate(TileObjectData2 tileObject) => FromWorldPositionToCoordinate(tileObject.GetPosition());

    /// <summary>Whether the current view touches the tile at the object's position.</summary>
    public bool IsInViewRange(TileObjectData2 tileObject) => IsInViewRange(tileObject, Map.currentMap!.viewport);

    /// <summary>
    /// The size of the object doesn't count. One that reaches into the view from a tile outside the
    /// view's rectangle gives false.
    /// </summary>
    public bool IsInViewRange(TileObjectData2 tileObject, Rect viewport)
    {
        var (x, y) = GetObjectCoordinate(tileObject);
        return GetViewRect(viewport).Contains(x, y);
    }

    /// <summary>Adds the tiles below a box to the list.</summary>
    public void GetObjectsInBounds(Bounds bounds, List<ComplexGridBigTileData> found)
    {
        // Gathers whole tiles without comparing their objects with the box. Empty tiles are
        // skipped, the list isn't cleared first, and an object that extends over several of these
        // tiles occurs in each.
        var tiles = GetViewRect(Utils.BoundsToRect(bounds));
        foreach (var (x, y) in tiles)
            if (GetBigTileData(x, y) is ComplexGridBigTileData tile) found.Add(tile);
    }

    protected override TileObjectData RequireObject(int tileIndex, int lod, int index)
    {
        // The tile must exist and contain this level and index, or the lookup below throws. The
        // cast relies on the constructor, which takes only tiles of this type.
        var tile = (ComplexGridBigTileData)GetBigTileData(tileIndex)!;
        var added = TileObjectDataPool2.Require();
        // The view id comes from the tile's own list: level 1 and index 3 mean the fourth object
        // of the second level. Objects with equal ids share one scene object in the view.
        added.viewID = tile.objectsOfEachLOD[lod][index].viewID;
        // A pooled object may still carry the mark that OnHiddenBySettler set during its previous
        // use, so it has to be cleared here.
        added.collidesWithNPC = false;
        return added;
    }

    protected override void Release(TileObjectData tileObject) => TileObjectDataPool2.Release((TileObjectData2)tileObject);
    protected override void OnHiddenBySettler(TileObjectData tileObject) => ((TileObjectData2)tileObject).collidesWithNPC = true;

    protected override FrameAction ViewportAction(Rect oldViewport, Rect newViewport, float newZoom) =>
        FrameActionUpdateFrontLayerViewport2.Require(this, oldViewport, newViewport, newZoom);

    protected override FrameAction TileAction(int tileIndex, int lod, bool visible) =>
        FrameActionSetFrontTileVisibility2.Require(this, tileIndex, lod, visible);

    protected override FrameAction AddAction(int objectID, int tileIndex, int lod, int index) =>
        FrameActionAddTileObject2.Require(this, objectID, tileIndex, lod, index);

    protected override FrameAction RemoveAction(TileObjectData tileObject) => FrameActionRemoveTileObject2.Require(this, tileObject);
    protected override FrameAction UpdateAction(int tileIndex, int lod) => FrameActionUpdateTileObjects2.Require(this, tileIndex, lod);
    protected override FrameAction UpdateObjectAction(int objectID) => FrameActionUpdateTileObject2.Require(this, objectID);
    protected override FrameAction CullAction() => FrameActionUpdateTileObjectCull2.Require(this);
    protected override FrameAction OverlapAction(long npcID) => FrameActionCheckDecorationObjectOverlap2.Require(this, npcID);
}
