using Skeln.Map;

namespace Logic;

/// <summary>Finds the fixed places of the map that lie in a rectangle.</summary>
public sealed class RandomMapQuadTree(Rect bounds, int maxDepth)
{
    readonly QuadTree<CRandomMapUnit> tree = new(bounds, maxDepth);
    readonly List<CRandomMapUnit> candidates = [];

    public void AddObject(CRandomMapUnit unit) => tree.AddObject(unit, Rect.Between(unit.Pos.XZ, unit.Pos.XZ));

    /// <summary>Adds the places to the list. Those exactly on its right or top edge are excluded.</summary>
    public void GetIntersection(Rect rect, List<CRandomMapUnit> found)
    {
        candidates.Clear();
        tree.GetIntersection(rect, candidates);
        found.AddRange(candidates.Where(unit => rect.Contains(unit.Pos.XZ)));
    }
}
