namespace Logic;

/// <summary>Finds the fixed places of the map that lie in a rectangle. Its cells halve down to a fixed depth.</summary>
public sealed class RandomMapQuadTree(Rect bounds, int maxDepth)
{
    readonly Node root = new(bounds, maxDepth);

    public void AddObject(CRandomMapUnit unit) => root.Add(unit, unit.Pos.XZ);

    /// <summary>Appends the places to the list. Those on the upper sides of the rectangle don't belong to it.</summary>
    public void GetIntersection(Rect rect, List<CRandomMapUnit> found) => root.Collect(rect, found);

    sealed class Node(Rect bounds, int levelsBelow)
    {
        readonly Node?[] children = new Node?[4];

        /// <summary>Only the deepest cells hold places, and the root those that lie outside of the tree.</summary>
        readonly List<CRandomMapUnit> units = [];

        public void Add(CRandomMapUnit unit, Vector2 place)
        {
            if (levelsBelow == 0 || !bounds.Contains(place))
            {
                units.Add(unit);
                return;
            }

            int right = place.X >= bounds.Center.X ? 1 : 0;
            int upper = place.Y >= bounds.Center.Y ? 1 : 0;
            var child = children[right + 2 * upper] ??= new(Quarter(right, upper), levelsBelow - 1);
            child.Add(unit, place);
        }

        public void Collect(Rect rect, List<CRandomMapUnit> found)
        {
            foreach (var child in children)
                if (child != null && child.Touches(rect)) child.Collect(rect, found);

            foreach (var unit in units)
                if (rect.Contains(unit.Pos.XZ)) found.Add(unit);
        }

        bool Touches(Rect rect) =>
            rect.Min.X <= bounds.Max.X && rect.Max.X >= bounds.Min.X && rect.Min.Y <= bounds.Max.Y && rect.Max.Y >= bounds.Min.Y;

        Rect Quarter(int right, int upper)
        {
            var size = bounds.Size / 2;
            var corner = bounds.Min + new Vector2(right, upper) * size;
            return Rect.Between(corner, corner + size);
        }
    }
}
