namespace Skeln.Map;

/// <summary>
/// Makes room for settlers, i.e. cities and other entities on the map: while they are there, the decorations on their ground are hidden.
/// </summary>
partial class TileGridLayerData
{
    readonly Dictionary<long, Settler> settlers = [];

    /// <summary>How many settlers hide each decoration, by its id. Decorations that aren't hidden have no entry.</summary>
    readonly Dictionary<int, int> settlerCounts = [];

    readonly ObjectPool<Settler> settlerPool = new(100, static () => new());

    /// <summary>
    /// Hides the decorations in the square around this circle, which a settler now occupies. A settler that was elsewhere before leaves
    /// that place.
    /// </summary>
    public void OnShowNPC(long npcID, Vector3 center, float radius)
    {
        if (settlers.TryGetValue(npcID, out var existing))
        {
            if ((existing.Center, existing.Radius) == (center, radius)) return;

            OnHideNPC(npcID);
        }

        var settler = settlerPool.Require();
        settler.Center = center;
        settler.Radius = radius;
        settlers[npcID] = settler;
        map.AddFrameAction(overlapActionQueueIndex, OverlapAction(npcID), addFirst: false);
    }

    /// <summary>Removes a settler. The decorations there may only reappear when they next come into view.</summary>
    public void OnHideNPC(long npcID)
    {
        if (!settlers.Remove(npcID, out var removed)) return;

        foreach (int id in removed.HiddenIDs)
        {
            settlerCounts[id]--;
            if (settlerCounts[id] == 0) settlerCounts.Remove(id);
        }

        removed.HiddenIDs.Clear();
        settlerPool.Release(removed);
    }

    /// <summary>Hides the decorations on a settler's ground at all levels of detail, because the camera height may change later.</summary>
    internal void HideDecorationObject(long npcID)
    {
        // The settler may have left before this action ran.
        if (!settlers.TryGetValue(npcID, out var settler) || settler.HiddenIDs.Count > 0) return;

        var ground = settler.Ground;
        var tiles = GetViewRect(ground);
        foreach (var (x, y) in tiles)
            if (GetBigTileData(x, y) is { } tile) Take(settler, tile, GetTileIndex(x, y), ground);
    }

    /// <summary>Makes the settlers on a tile hide its new decorations as well.</summary>
    void ReapplySettlers(int x, int y)
    {
        foreach (var (npcID, settler) in settlers.ToArray())
        {
            if (!GetViewRect(settler.Ground).Contains(x, y)) continue;

            var center = settler.Center;
            float radius = settler.Radius;
            OnHideNPC(npcID);
            OnShowNPC(npcID, center, radius);
        }
    }

    /// <summary>Called for an existing or new decoration whose place is occupied by a settler.</summary>
    protected virtual void OnHiddenBySettler(TileObjectData tileObject) { }

    protected bool IsIDTaken(TileObjectData tileObject) => tileObject.isDecoration && settlerCounts.ContainsKey(tileObject.id);

    void Take(Settler settler, ITileData tile, int tileIndex, Rect ground)
    {
        var corner = GetTilePosition(tileIndex);
        for (int lod = 0; lod < tile.lodCount; lod++)
        {
            for (int i = 0; i < tile.CountOf(lod); i++)
            {
                var place = tile.TransformOf(lod, i);
                if (!TileObjectData.IsDecoration(place.objectType)) continue;
                if (!FootprintOf(place, corner).Overlaps(ground)) continue;

                int id = GetObjectID(lod, tileIndex, i);
                settler.HiddenIDs.Add(id);
                settlerCounts[id] = settlerCounts.GetValueOrDefault(id) + 1;
                if (GetTileObject(id) is not { } covered) continue;

                OnHiddenBySettler(covered);
                SetObjectActiveOnly(covered, false);
            }
        }
    }

    /// <summary>The place of an entity on the map, and the decorations that are hidden for it.</summary>
    sealed class Settler
    {
        public readonly List<int> HiddenIDs = [];
        public Vector3 Center;
        public float Radius;

        public Rect Ground => Utils.SquareAround(Center.X, Center.Z, Radius);
    }
}
