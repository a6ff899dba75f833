using Dizi.Game.Data;
using Dizi.Game.Sprite;

namespace Dizi;

/// <summary>
/// The first move that a text asks of a player who has lost: which soldiers he should drag, and to which cell. Most texts want the
/// strongest in front; what else they want stands here, by their keys.
/// </summary>
public sealed class PlacingAdvice
{
    /// <summary>How many are "the strongest", or "the weakest".</summary>
    const int Few = 3;

    static readonly Dictionary<string, Wish> wishes = new()
    {
        ["Guide_lost_4"] = new() { Count = 1, Kind = card => card.ArmyType == ArmyKind.Shield },
        ["Guide_lost_5"] = new() { Count = 1, Kind = card => card.ArmyType == ArmyKind.Shield },
        ["Guide_lost_7"] = new() { AreHeroesMeant = true },
        ["Guide_lost_8"] = new() { AreHeroesMeant = true },
        ["Guide_lost_heroes"] = new() { AreHeroesMeant = true, AreFar = true },
        ["Guide_lost_fire"] = new() { IsWeakestAhead = true },
        ["Guide_lost_healers"] = new() { IsWeakestAhead = true },
        ["Guide_lost_catapults"] = new() { Kind = IsShooter },
        ["Guide_lost_riders"] = new() { Kind = IsShooter },
        ["Guide_lost_storm"] = new() { IsWeakestAhead = true },
        ["Guide_lost_wing"] = new() { AreHeroesMeant = true, IsAcross = true, AreFar = true },
    };

    readonly Wish wish;

    /// <summary>The open cells for soldiers, the foremost first.</summary>
    readonly List<TBaseArmyFormation> places;

    /// <summary>The places that count as the front.</summary>
    readonly List<TBaseArmyFormation> front;

    /// <summary>All who can be moved. Those who are to be ahead come first: the strongest, or the weakest.</summary>
    readonly List<TBaseArmyFormation> soldiers;

    /// <summary>The soldiers who are to stand in front.</summary>
    readonly List<TBaseArmyFormation> chosen;

    /// <summary>The row right behind the front; null if no cell behind it is open.</summary>
    int? SecondRow => places.Find(cell => !front.Contains(cell))?.row;

    PlacingAdvice(string text)
    {
        wish = wishes.GetValueOrDefault(text) ?? new();
        places = OpenPlaces();
        front = wish.IsAcross ? [.. places.Take(Few)] : places.FindAll(cell => cell.row == places[0].row);

        // Of equals the nearest to the enemies comes first.
        var manned = places.Where(cell => cell.armyId != 0);
        soldiers = wish.IsWeakestAhead
            ? [.. manned.OrderBy(HealthOf)]
            : [.. manned.OrderByDescending(cell => cell.IsHero).ThenByDescending(HealthOf)];

        var named = soldiers.FindAll(IsNamed);
        chosen = [.. (named is [] ? soldiers : named).Take(CountToChoose(named))];
    }

    /// <summary>Null without soldiers, or without the heroes of whom the text speaks.</summary>
    public static PlacingMove? MoveFor(string text)
    {
        var advice = new PlacingAdvice(text);
        if (advice.soldiers is []) return null;

        bool areHeroesMissing = advice.wish.AreHeroesMeant && advice.chosen is not [{ IsHero: true }, ..];
        return areHeroesMissing ? null : advice.FirstMove();
    }

    int CountToChoose(List<TBaseArmyFormation> named)
    {
        if (wish.IsWeakestAhead) return front.Count;

        bool areAllHeroesMeant = wish is { AreHeroesMeant: true, IsAcross: false };
        return areAllHeroesMeant ? named.Count : wish.Count;
    }

    PlacingMove FirstMove()
    {
        var move = wish.IsWeakestAhead ? ChangeRows() ?? MoveBehind() : null;
        return move ?? MoveAhead() ?? MoveBack() ?? new(chosen[0], null);
    }

    List<TBaseArmyFormation> OpenPlaces()
    {
        var enemies = MiddleOfEnemies();
        return
        [
            .. FormationGameData.I.GetFormation()
                .Where(cell => cell.isUnLock && (wish.AreHeroesMeant || !cell.IsHero))
                .OrderBy(cell => wish.IsAcross ? 0 : cell.row)
                .ThenBy(cell => Vector3.Distance(cell.CenterPosition, enemies)),
        ];
    }

    /// <summary>The text speaks of these soldiers, or of heroes.</summary>
    bool IsNamed(TBaseArmyFormation cell) => wish.AreHeroesMeant ? cell.IsHero : wish.Kind?.Invoke(cell.cfg!) == true;

    /// <summary>One drag does both: the strongest of the front goes right behind it, and a weak one comes forward in his place.</summary>
    PlacingMove? ChangeRows()
    {
        if (soldiers.FindLast(front.Contains) is not { } strong) return null;

        int? second = SecondRow;
        var weak = soldiers.Find(cell => cell.row == second && cell.armyId != strong.armyId && HealthOf(cell) < HealthOf(strong));
        return weak == null ? null : new(strong, weak);
    }

    /// <summary>The strongest come up from farther back.</summary>
    PlacingMove? MoveBehind()
    {
        int? second = SecondRow;
        var strongest = soldiers.TakeLast(Few).ToList();
        if (strongest.FindLast(cell => cell.row > second) is not { } late) return null;

        var goal = places.Find(cell => cell.row == second && !strongest.Contains(cell) && cell.armyId != late.armyId);
        return goal == null ? null : new(late, goal);
    }

    /// <summary>The chosen change places with whoever stands in front. Their equals would merge with them.</summary>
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
        return other == null || free is [] ? null : new(other, wish.AreFar ? free[^1] : free[0]);
    }

    static Vector3 MiddleOfEnemies()
    {
        var enemies = SpriteManager.I[SpriteCampEnum.CAMP_ENEMY].Active.Where(unit => unit.IsStanding).ToList();
        return enemies.Aggregate(default(Vector3), (sum, unit) => sum + unit.MoveComp.WorldPos / enemies.Count);
    }

    /// <summary>Surgeons reach as far, but stand behind those whom they heal.</summary>
    static bool IsShooter(CArmy card) => card.StrikesFromAfar && card.ArmyType != ArmyKind.Surgeon;

    static int HealthOf(TBaseArmyFormation cell) => cell.cfg!.MaxHp * cell.soliderCount;

    /// <summary>What a text wants besides, or instead of, the strongest in front.</summary>
    sealed class Wish
    {
        /// <summary>Which soldiers belong in front. Without it, or where none of them stands, the strongest of all do.</summary>
        public Predicate<CArmy>? Kind { get; init; }

        /// <summary>The weakest are to take the first blows.</summary>
        public bool IsWeakestAhead { get; init; }

        /// <summary>The enemies stand on one side, so the cells nearest to them count as the front, in whatever row.</summary>
        public bool IsAcross { get; init; }

        /// <summary>How many soldiers belong in front.</summary>
        public int Count { get; init; } = Few;

        /// <summary>All others go as far away as they can.</summary>
        public bool AreFar { get; init; }

        /// <summary>Heroes can be moved, too, and bear more than anybody else.</summary>
        public bool AreHeroesMeant { get; init; }
    }
}

/// <param name="Soldiers">Whom to drag.</param>
/// <param name="Goal">The cell to move to; null where all stand as the text wants them.</param>
public readonly record struct PlacingMove(TBaseArmyFormation Soldiers, TBaseArmyFormation? Goal);
