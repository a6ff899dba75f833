namespace Dizi;

/// <summary>Finds the moves that bring the right soldiers to the front. Each is null where it has nothing to do.</summary>
/// <param name="cells">The open ones, the foremost first.</param>
/// <param name="front">The cells that count as the front.</param>
/// <param name="soldiers">All who can be moved. Those who are to be ahead come first.</param>
/// <param name="chosen">Those who are to stand in front.</param>
sealed class Placing(
    List<TBaseArmyFormation> cells, List<TBaseArmyFormation> front, List<TBaseArmyFormation> soldiers, List<TBaseArmyFormation> chosen)
{
    /// <summary>How many are "the strongest".</summary>
    public const int Few = 3;

    /// <summary>The row right behind the front; null if no cell behind it is open.</summary>
    readonly int? secondRow = cells.Find(cell => !front.Contains(cell))?.row;

    public static int HealthOf(TBaseArmyFormation cell) => cell.cfg!.MaxHp * cell.soliderCount;

    /// <summary>The chosen come to the front, and then all others leave it. Null without any chosen.</summary>
    /// <param name="areOthersFar">They go as far away as they can, not right behind the front.</param>
    public PlacingMove? PutAhead(bool areOthersFar = false) =>
        chosen is [] ? null : MoveAhead() ?? MoveBack(areOthersFar) ?? new(chosen[0], null);

    /// <summary>One drag does both: the strongest of the front goes right behind it, and a weak one comes forward in his place.</summary>
    public PlacingMove? ChangeRows()
    {
        if (soldiers.FindLast(front.Contains) is not { } strong) return null;

        var weak = soldiers.Find(cell => cell.row == secondRow && cell.armyId != strong.armyId && HealthOf(cell) < HealthOf(strong));
        return weak == null ? null : new(strong, weak);
    }

    /// <summary>The strongest come up from farther back, to stand right behind the front.</summary>
    public PlacingMove? PutBehind()
    {
        var strongest = soldiers.TakeLast(Few).ToList();
        if (strongest.FindLast(cell => cell.row > secondRow) is not { } late) return null;

        var goal = cells.Find(cell => cell.row == secondRow && !strongest.Contains(cell) && cell.armyId != late.armyId);
        return goal == null ? null : new(late, goal);
    }

    /// <summary>The chosen change places with whoever stands in front. Their equals would merge with them.</summary>
    PlacingMove? MoveAhead()
    {
        if (chosen.Find(cell => !front.Contains(cell)) is not { } late) return null;

        var goal = front.Find(cell => !chosen.Contains(cell) && cell.armyId != late.armyId);
        return goal == null ? null : new(late, goal);
    }

    PlacingMove? MoveBack(bool isFar)
    {
        var other = soldiers.FindLast(cell => front.Contains(cell) && !chosen.Contains(cell));
        var free = cells.FindAll(cell => cell.armyId == 0 && !front.Contains(cell));
        return other == null || free is [] ? null : new(other, isFar ? free[^1] : free[0]);
    }
}

/// <param name="Soldiers">Whom to drag.</param>
/// <param name="Goal">The cell to move to; null where all stand as the text wants them.</param>
public readonly record struct PlacingMove(TBaseArmyFormation Soldiers, TBaseArmyFormation? Goal);
