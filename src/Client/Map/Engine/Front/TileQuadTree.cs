namespace Skeln.Map;

/// <summary>Finds the decorations of a tile's template, at all its levels, by the ground that they take.</summary>
public sealed class TileQuadTree
{
    readonly QuadTree<TileObjectInfo> tree;
    readonly List<TileObjectInfo> touched = [];

    /// <param name="area">The tile's area in its own coordinates.</param>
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

    /// <summary>Adds the decorations that share ground with the rectangle. Touching isn't enough.</summary>
    public void GetIntersection(Rect bounds, List<TileObjectInfo> intersections)
    {
        touched.Clear();
        tree.GetIntersection(bounds, touched);
        foreach (var info in touched)
            if (info.bounds.Overlaps(bounds)) intersections.Add(info);
    }
}

/// <param name="index">Its place among the things of its level.</param>
public readonly record struct TileObjectInfo(byte lod, short index, Rect bounds);
