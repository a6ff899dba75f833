namespace Dizi.Game.Sprite;

/// <summary>
/// Divides the battlefield into boxes of one world unit, so that a search for a nearby enemy only has to check a few boxes.
/// </summary>
sealed class SpriteGrid
{
    const int Side = 20;

    /// <summary>
    /// Approximate centre of the battlefield in the battle scene. A unit outside the grid is assigned to the nearest box at its edge.
    /// </summary>
    static readonly Vector2 center = new(-4994.5f, -1399);

    readonly List<TActor>?[,] mapBox = new List<TActor>?[Side, Side];
    readonly List<List<TActor>> filled = [];

    public void Clear()
    {
        foreach (var box in filled) box.Clear();
        filled.Clear();
    }

    public void Add(TActor unit, Vector2 place)
    {
        var (x, z) = BoxOf(place);
        var box = mapBox[x, z] ??= [];
        if (box.Count == 0) filled.Add(box);
        box.Add(unit);
    }

    /// <summary>
    /// Returns the nearest unit in the first ring of boxes that isn't empty. A unit outside that ring may be closer.
    /// </summary>
    public TActor? FindNear(Vector2 place)
    {
        var (homeX, homeZ) = BoxOf(place);
        (TActor? Unit, float Distance) best = (null, float.MaxValue);
        for (int ring = 0; ring < Side && best.Unit == null && filled.Count > 0; ring++)
        {
            for (int x = Math.Max(homeX - ring, 0); x <= Math.Min(homeX + ring, Side - 1); x++)
            {
                // In the columns between the first and the last, a ring only has two boxes.
                int step = Math.Abs(x - homeX) == ring ? 1 : 2 * ring;
                for (int z = homeZ - ring; z <= homeZ + ring; z += step)
                    if (z is >= 0 and < Side && mapBox[x, z] is { } box) Search(box, place, ref best);
            }
        }

        return best.Unit;
    }

    static void Search(List<TActor> box, Vector2 place, ref (TActor? Unit, float Distance) best)
    {
        foreach (var unit in box)
        {
            float distance = Vector2.DistanceSquared(place, unit.MoveComp.WorldPos.XZ);
            if (distance <= best.Distance && unit.VisibleComp.Visible) best = (unit, distance);
        }
    }

    static (int X, int Z) BoxOf(Vector2 place) => (Index(place.X - center.X), Index(place.Y - center.Y));
    static int Index(float fromCenter) => Math.Clamp((int)MathF.Floor(fromCenter + Side / 2), 0, Side - 1);
}
