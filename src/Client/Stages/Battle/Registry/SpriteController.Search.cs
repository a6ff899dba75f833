namespace Dizi.Game.Sprite;

// The questions of the AI and of skills. All measure on the ground, and find only units that are standing unless they say otherwise.
// Where a shape holds more units than are asked for, chance picks among them.
public sealed partial class SpriteController
{
    readonly SpriteGrid grid = new();
    readonly List<TActor> candidates = [];

    /// <summary>Quick, not exact: see <see cref="SpriteGrid.FindNear"/>. Never a summon that can't be attacked.</summary>
    public TActor? FindNearTarget(TActor unit) => grid.FindNear(unit.MoveComp.WorldPos.XZ);

    /// <summary>One of those who began in that area. A random one may have fallen since; the AI then looks for another.</summary>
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

    /// <summary>The units with the least share of their health left, the weakest first.</summary>
    public List<TActor> FindLowHpTargetN(int count) =>
        [.. Active.Where(unit => unit.IsStanding).OrderBy(unit => unit.Data.HpRatio).Take(count)];

    /// <summary>Looks in a rectangle that begins at the unit and reaches the way it faces.</summary>
    public List<TActor> FindForwardRectTarget(TActor unit, float width, float length, int count)
    {
        var origin = PlaceOf(unit);
        var forward = unit.AnimComp.Forward.XZ;
        var right = unit.AnimComp.Right.XZ;
        return Pick(count, other =>
        {
            var way = PlaceOf(other) - origin;
            float ahead = Vector2.Dot(forward, way);
            return ahead > 0 && ahead < length && Math.Abs(Vector2.Dot(right, way)) < width / 2;
        });
    }

    /// <param name="angle">The whole opening, in degrees.</param>
    public List<TActor> FindSectorAreaTarget(TActor unit, float radius, float angle, int count)
    {
        var origin = PlaceOf(unit);
        var forward = unit.AnimComp.Forward.XZ;

        // A little less, so that rounding leaves nobody out of a full circle.
        float leastCosine = float.CosPi(Math.Min(angle, 360) / 360) - 1e-6f;
        return Pick(count, other =>
        {
            var way = PlaceOf(other) - origin;
            return way.Length() <= radius && Vector2.Dot(forward, way) >= leastCosine * way.Length();
        });
    }

    /// <summary>Looks in a rectangle around the unit, with its width along x. Its lower edges belong to it, the upper ones don't.</summary>
    public List<TActor> FindSurroundRectTarget(TActor unit, float width, float length, int count, bool excludeActor = false)
    {
        var corner = PlaceOf(unit) - new Vector2(width, length) / 2;
        return Pick(count, other =>
        {
            if (excludeActor && other == unit) return false;

            var inside = PlaceOf(other) - corner;
            return inside is { X: >= 0, Y: >= 0 } && inside.X < width && inside.Y < length;
        });
    }

    public List<TActor> FindSurroundCircleTarget(TActor unit, float radius, int count, bool excludeActor = false)
    {
        var center = PlaceOf(unit);
        return Pick(count, other =>
        {
            if (excludeActor && other == unit) return false;

            return Vector2.DistanceSquared(center, PlaceOf(other)) < radius * radius;
        });
    }

    /// <summary>Notes where everybody stands, for this frame's <see cref="FindNearTarget"/>.</summary>
    internal void UpdateMapBox()
    {
        grid.Clear();
        foreach (var unit in Active)
            if (unit.IsStanding && !unit.CantAttacked) grid.Add(unit, PlaceOf(unit));
    }

    static Vector2 PlaceOf(TActor unit) => unit.MoveComp.WorldPos.XZ;

    /// <summary>Draws among the few that pass, which is as fair as shuffling the whole camp first.</summary>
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
