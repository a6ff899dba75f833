using Dizi.Game.Data;
using Dizi.Game.Sprite;

namespace Dizi;

/// <summary>
/// The first move that a text asks of who has lost: which soldiers he should drag, and to which cell. Most texts want the strongest in
/// front; what else they want stands here, by their keys.
/// </summary>
public sealed class PlacingAdvice
{
    const int Shieldbearers = 101, Riders = 107, Shoots = 2;

    /// <summary>So many are "the strongest", or "the weakest".</summary>
    const int Few = 3;

    /// <summary>Whom a text names. Where none of them stands, the strongest of all have to do it.</summary>
    static readonly Dictionary<string, Predicate<CArmy>> kinds = new()
    {
        ["Guide_lost_7"] = card => card.ArmyType == Shieldbearers,
        ["Guide_lost_riders"] = card => card.AtkType == Shoots,
        ["Guide_lost_wing"] = card => card.ArmyType is Shieldbearers or Riders,
    };

    /// <summary>The weakest are to take the first blows.</summary>
    static readonly HashSet<string> weakestAhead = ["Guide_lost_storm", "Guide_lost_fire", "Guide_lost_healers"];

    /// <summary>Only those cells count which are nearest to the enemies, who stand on one side.</summary>
    static readonly HashSet<string> across = ["Guide_lost_5", "Guide_lost_wing"];

    /// <summary>First of all the others are to leave the front.</summary>
    static readonly HashSet<string> othersBack = ["Guide_lost_8", "Guide_lost_9"];

    readonly bool isWeakestAhead;

    /// <summary>Open cells for soldiers, the foremost first, and those that count as the front.</summary>
    readonly List<TBaseArmyFormation> places, front;

    /// <summary>All soldiers, and those who are to stand in front. Who is to be ahead comes first: the strongest, or the weakest.</summary>
    readonly List<TBaseArmyFormation> soldiers, chosen;

    PlacingAdvice(string text)
    {
        isWeakestAhead = weakestAhead.Contains(text);
        bool isAcross = across.Contains(text);
        var enemies = MiddleOfEnemies();
        places =
        [
            .. FormationGameData.I.GetFormation().Where(cell => cell is { isUnLock: true, IsHero: false })
                .OrderBy(cell => isAcross ? 0 : cell.row).ThenBy(cell => Vector3.Distance(cell.CenterPosition, enemies)),
        ];
        front = isAcross ? [.. places.Take(Few)] : places.FindAll(cell => cell.row == places[0].row);

        // Of equals the nearest to the enemies comes first.
        var manned = places.Where(cell => cell.armyId != 0);
        soldiers = [.. isWeakestAhead ? manned.OrderBy(HealthOf) : manned.OrderByDescending(HealthOf)];
        var named = kinds.TryGetValue(text, out var isMeant) ? soldiers.FindAll(cell => isMeant(cell.cfg!)) : [];
        chosen = [.. (named is [] ? soldiers : named).Take(Few)];
    }

    /// <summary>Null without soldiers.</summary>
    public static PlacingMove? MoveFor(string text)
    {
        var advice = new PlacingAdvice(text);
        if (advice.soldiers is []) return null;

        var first = othersBack.Contains(text) ? advice.MoveBack() : advice.isWeakestAhead ? advice.ChangeRows() : null;
        return first ?? advice.MoveAhead() ?? advice.MoveBack() ?? new(advice.chosen[0], null);
    }

    /// <summary>One drag does both: the strongest of the front goes right behind it, and a weak one comes forward in his place.</summary>
    PlacingMove? ChangeRows()
    {
        if (soldiers.FindLast(front.Contains) is not { } strong) return null;

        int? second = places.Find(cell => !front.Contains(cell))?.row;
        var weak = soldiers.Find(cell => cell.row == second && cell.armyId != strong.armyId && HealthOf(cell) < HealthOf(strong));
        return weak == null ? null : new(strong, weak);
    }

    /// <summary>They change places with whoever stands there; their equals would merge with them.</summary>
    PlacingMove? MoveAhead()
    {
        if (chosen.Find(cell => !front.Contains(cell)) is not { } late) return null;

        var goal = front.Find(cell => !chosen.Contains(cell) && cell.armyId != late.armyId);
        return goal == null ? null : new(late, goal);
    }

    /// <summary>The strongest go right behind the weakest, and all others far away.</summary>
    PlacingMove? MoveBack()
    {
        var other = soldiers.FindLast(cell => front.Contains(cell) && !chosen.Contains(cell));
        var free = places.FindAll(cell => cell.armyId == 0 && !front.Contains(cell));
        return other == null || free is [] ? null : new(other, isWeakestAhead ? free[0] : free[^1]);
    }

    static Vector3 MiddleOfEnemies()
    {
        var enemies = SpriteManager.I[SpriteCampEnum.CAMP_ENEMY].Active.Where(unit => unit.IsStanding).ToList();
        return enemies.Aggregate(default(Vector3), (sum, unit) => sum + unit.MoveComp.WorldPos / enemies.Count);
    }

    static int HealthOf(TBaseArmyFormation cell) => cell.cfg!.MaxHp * cell.soliderCount;
}

/// <param name="Soldiers">Whom to drag.</param>
/// <param name="Goal">To which cell; null where all stand as the text wants them.</param>
public readonly record struct PlacingMove(TBaseArmyFormation Soldiers, TBaseArmyFormation? Goal);
