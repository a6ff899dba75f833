namespace Skeln.Map;

/// <summary>Finds the decorations of a tile template by their area on the ground, at all levels of detail.</summary>
public sealed class TileQuadTree
{
    readonly QuadTree<TileObjectInfo> tree;
    readonly List<TileObjectInfo> candidates = [];

    /// <param name="area">The area of the tile, in its local coordinates.</param>
    public TileQuadTree(ModelTemplate tileModelTemplate, Rect area, int maxDepth)
    {
        tree = new(area, maxDepth);
        for (byte lod = 0; lod < tileModelTemplate.lodCount; lod++)
        {
            var places = tileModelTemplate.GetChildTemplateTransform(lod);
            for (short i = 0; i < places.Count; i++)
            {
                if (TileObjectData.IsDecoration(places[i].objectType))
                    AddObject(new(lod, i, places[i].localBoundsInTemplate));
            }
        }
    }

    public void AddObject(TileObjectInfo info) => tree.AddObject(info, info.bounds);

    public void GetIntersection(Vector3 center, float radius, List<TileObjectInfo> intersections) =>
        GetIntersection(Utils.SquareAround(center.X, center.Z, radius), intersections);

    /// <summary>Adds the decorations that overlap the rectangle. Those that only touch it don't count.</summary>
    public void GetIntersection(Rect bounds, List<TileObjectInfo> intersections)
    {
        candidates.Clear();
        tree.GetIntersection(bounds, candidates);
        foreach (var info in candidates)
            if (info.bounds.Overlaps(bounds)) intersections.Add(info);
    }
}

/// <param name="index">The index among the objects of the same level.</param>
public readonly record struct TileObjectInfo(byte lod, short index, Rect bounds);
