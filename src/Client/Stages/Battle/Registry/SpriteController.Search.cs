namespace Dizi.Game.Sprite;

// Searches for the AI and for skills. They measure distances on the ground, and only find units that are standing, unless stated otherwise.
// If there are more units in an area than requested, random ones are chosen.
public sealed partial class SpriteController
{
    readonly SpriteGrid grid = new();
    readonly List<TActor> candidates = [];

    /// <summary>Quick, not exact: see <see cref="SpriteGrid.FindNear"/>. May return a unit that was killed in this frame.</summary>
    public TActor? FindNearTarget(TActor unit) => grid.FindNear(unit.MoveComp.WorldPos.XZ);

    /// <summary>
    /// Returns a unit that started in that area. A random one may already have fallen, in which case the AI looks for another.
    /// </summary>
    public TActor? FindAreaSprite(SoliderAreaEnum area, TActor unit, FindAreaTargetTypeEnum pick)
    {
        if (areaSpriteTypeDic.GetValueOrDefault(area) is not [_, ..] units) return null;

        var standing = units.Where(other => other.IsStanding);
        return pick switch
        {
            FindAreaTargetTypeEnum.FIND_TARGET_NEAREST => standing.MinBy(unit.MoveComp.DistanceSquaredTo),
            FindAreaTargetTypeEnum.FIND_TARGET_FARTHEST => standing.MaxBy(unit.MoveComp.DistanceSquaredTo),
            FindAreaTargetTypeEnum.FIND_TARGET_RANDOM => units[Dice.Between(0, units.Count)],
            _ => null,
        };
    }

    public List<TActor> FindRandomTargetN(int count) => Pick(count, _ => true);

    /// <summary>The units with the lowest share of their health left, weakest first.</summary>
    public List<TActor> FindLowHpTargetN(int count) =>
        [.. Active.Where(unit => unit.IsStanding).OrderBy(unit => unit.Data.HpRatio).Take(count)];

    /// <summary>Searches a rectangle that starts at the unit and extends in the direction that it faces.</summary>
    public List<TActor> FindForwardRectTarget(TActor unit, float width, float length, int count)
    {
        var origin = PositionOf(unit);
        var forward = unit.AnimComp.Forward.XZ;
        var right = unit.AnimComp.Right.XZ;
        return Pick(count, other =>
        {
            var offset = PositionOf(other) - origin;
            float forwardDistance = Vector2.Dot(forward, offset);
            return forwardDistance > 0 && forwardDistance < length && Math.Abs(Vector2.Dot(right, offset)) < width / 2;
        });
    }

    /// <param name="angle">The full angle of the sector, in degrees.</param>
    public List<TActor> FindSectorAreaTarget(TActor unit, float radius, float angle, int count)
    {
        var origin = PositionOf(unit);
        var forward = unit.AnimComp.Forward.XZ;

        // Slightly less, so that rounding doesn't exclude any unit from a full circle.
        float minCosine = float.CosPi(Math.Min(angle, 360) / 360) - 1e-6f;
        return Pick(count, other =>
        {
            var offset = PositionOf(other) - origin;
            return offset.Length() <= radius && Vector2.Dot(forward, offset) >= minCosine * offset.Length();
        });
    }

    /// <summary>
    /// Searches a rectangle around the unit, with the width along the x axis. The lower edges are included, the upper ones aren't.
    /// </summary>
    public List<TActor> FindSurroundRectTarget(TActor unit, float width, float length, int count, bool excludeActor = false)
    {
        var corner = PositionOf(unit) - new Vector2(width, length) / 2;
        return Pick(count, other =>
        {
            if (excludeActor && other == unit) return false;

            var inside = PositionOf(other) - corner;
            return inside is { X: >= 0, Y: >= 0 } && inside.X < width && inside.Y < length;
        });
    }

    public List<TActor> FindSurroundCircleTarget(TActor unit, float radius, int count, bool excludeActor = false)
    {
        var center = PositionOf(unit);
        return Pick(count, other =>
        {
            if (excludeActor && other == unit) return false;

            return Vector2.DistanceSquared(center, PositionOf(other)) < radius * radius;
        });
    }

    /// <summary>Updates the grid with the units that <see cref="FindNearTarget"/> can find.</summary>
    internal void UpdateMapBox()
    {
        grid.Clear();
        foreach (var unit in Active)
            if (unit.IsStanding && !unit.CantAttacked) grid.Add(unit, PositionOf(unit));
    }

    static Vector2 PositionOf(TActor unit) => unit.MoveComp.WorldPos.XZ;

    /// <summary>Picks random units that are standing and pass the filter.</summary>
    List<TActor> Pick(int count, Func<TActor, bool> passes)
    {
        foreach (var unit in Active)
            if (unit.IsStanding && passes(unit)) candidates.Add(unit);

        List<TActor> picked = [];
        for (int left = candidates.Count; left > 0 && picked.Count < count; left--)
        {
            int drawn = Dice.Between(0, left);
            picked.Add(candidates[drawn]);
            candidates[drawn] = candidates[left - 1];
        }

        candidates.Clear();
        return picked;
    }
}
