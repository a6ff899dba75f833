namespace Skeln.Map;

/// <summary>Finds items on the ground without checking all of them.</summary>
public sealed class QuadTree<T>(Rect area, int maxDepth)
{
    readonly QuadTreeNode root = new(area, 0);

    public Rect area => root.Bounds;

    public void AddObject(T item, Rect bounds) => FindNode(bounds, create: true)!.Objects.Add((item, bounds));

    /// <param name="bounds">The same bounds that were used to add the item.</param>
    public bool RemoveObject(T item, Rect bounds) => FindNode(bounds, create: false)?.Objects.Remove((item, bounds)) ?? false;

    /// <summary>Adds all items to the list that touch the rectangle or its edges.</summary>
    public void GetIntersection(Rect worldBounds, List<T> intersections)
    {
        // The root is always searched, because it also contains items outside the area.
        Collect(root, worldBounds, intersections);
    }

    static void Collect(QuadTreeNode node, Rect bounds, List<T> found)
    {
        foreach (var (item, itemBounds) in node.Objects)
            if (Utils.RectOverlap(itemBounds, bounds)) found.Add(item);

        foreach (var child in node.Children)
            if (child != null && Utils.RectOverlap(child.Bounds, bounds)) Collect(child, bounds, found);
    }

    QuadTreeNode? FindNode(Rect bounds, bool create)
    {
        var node = root;
        while (node.Depth < maxDepth)
        {
            int quarter = node.QuadrantOf(bounds);
            if (quarter < 0) break;
            if (node.Children[quarter] == null && !create) return null;

            node = node.Children[quarter] ??= new(node.RegionOf(quarter), node.Depth + 1);
        }

        return node;
    }

    sealed class QuadTreeNode(Rect bounds, int depth)
    {
        public readonly Rect Bounds = bounds;
        public readonly int Depth = depth;
        public readonly QuadTreeNode?[] Children = new QuadTreeNode?[4];
        public readonly List<(T Item, Rect Bounds)> Objects = [];

        /// <param name="quarter">0 lower left, 1 lower right, 2 upper left, 3 upper right.</param>
        public Rect RegionOf(int quarter)
        {
            var size = Bounds.Size / 2;
            return new(Bounds.X + quarter % 2 * size.X, Bounds.Y + quarter / 2 * size.Y, size.X, size.Y);
        }

        /// <summary>Returns the quarter that fully contains the bounds, or -1 if there is none.</summary>
        public int QuadrantOf(Rect bounds)
        {
            for (int i = 0; i < 4; i++)
                if (Utils.FullContains(RegionOf(i), bounds)) return i;

            return -1;
        }
    }
}
