using Dizi.Game.Data;
using Dizi.Game.Sprite;

namespace Dizi;

/// <summary>
/// The first move that a text asks of who has lost: which soldiers he should drag, and to which cell. Most texts want the strongest in
/// front; what else they want stands here, by their keys.
/// </summary>
public static class PlacingAdvice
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

    /// <summary>Null without soldiers. Without a goal all stand where the text wants them.</summary>
    public static (TBaseArmyFormation Soldiers, TBaseArmyFormation? Goal)? MoveFor(string text)
    {
        bool isWeak = weakestAhead.Contains(text);
        var enemies = MiddleOfEnemies();
        List<TBaseArmyFormation>
            places = [.. FormationGameData.I.GetFormation().Where(cell => cell is { isUnLock: true, IsHero: false })
                .OrderBy(cell => across.Contains(text) ? 0 : cell.row).ThenBy(cell => Vector3.Distance(cell.CenterPosition, enemies))],
            all = [.. places.Where(cell => cell.armyId != 0).OrderBy(cell => (isWeak ? 1 : -1) * HealthOf(cell))],
            named = kinds.TryGetValue(text, out var isMeant) ? all.FindAll(cell => isMeant(cell.cfg!)) : all,
            chosen = [.. (named is [] ? all : named).Take(Few)];
        if (all is []) return null;

        var front = across.Contains(text) ? places[..Math.Min(Few, places.Count)] : places.FindAll(cell => cell.row == places[0].row);
        var (ahead, back) = (MoveAhead(), MoveBack());
        return (othersBack.Contains(text) ? back : isWeak ? ChangeRows() : null) ?? ahead ?? back ?? (chosen[0], null);

        // One drag does both: the strongest of the front goes right behind it, and a weak one comes forward in his place.
        (TBaseArmyFormation, TBaseArmyFormation?)? ChangeRows()
        {
            int? second = places.Find(cell => !front.Contains(cell))?.row;
            return all.FindLast(front.Contains) is { } strong
                && all.Find(cell => cell.row == second && cell.armyId != strong.armyId && HealthOf(cell) < HealthOf(strong)) is { } weak
                    ? (strong, weak)
                    : null;
        }

        // They change places with whoever stands there; their equals would merge with them.
        (TBaseArmyFormation, TBaseArmyFormation?)? MoveAhead() =>
            chosen.Find(cell => !front.Contains(cell)) is { } late
                && front.Find(cell => !chosen.Contains(cell) && cell.armyId != late.armyId) is { } goal ? (late, goal) : null;

        // The strongest go right behind the weakest, and all others far away.
        (TBaseArmyFormation, TBaseArmyFormation?)? MoveBack()
        {
            var free = places.FindAll(cell => cell.armyId == 0 && !front.Contains(cell));
            return all.FindLast(cell => front.Contains(cell) && !chosen.Contains(cell)) is { } other && free is not []
                ? (other, isWeak ? free[0] : free[^1])
                : null;
        }
    }

    static Vector3 MiddleOfEnemies()
    {
        var enemies = SpriteManager.I[SpriteCampEnum.CAMP_ENEMY].Active.Where(unit => unit.IsStanding).ToList();
        return enemies.Aggregate(default(Vector3), (sum, unit) => sum + unit.MoveComp.WorldPos / enemies.Count);
    }

    static int HealthOf(TBaseArmyFormation cell) => cell.cfg!.MaxHp * cell.soliderCount;
}
