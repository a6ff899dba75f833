namespace Dizi;

/// <summary>Finds the next move that brings the right soldiers to the front.</summary>
/// <param name="cells">The cells that can be used, starting with the foremost one.</param>
/// <param name="front">The cells that count as the front.</param>
/// <param name="soldiers">All soldiers that can be moved. The last ones are the first to leave the front.</param>
/// <param name="chosen">The soldiers that should be at the front.</param>
sealed class PlacementPlanner(
    List<TBaseArmyFormation> cells, List<TBaseArmyFormation> front, List<TBaseArmyFormation> soldiers, List<TBaseArmyFormation> chosen)
{
    /// <summary>Number of soldiers that count as "the strongest".</summary>
    public const int StrongestCount = 3;

    /// <summary>The first row behind the front that has a usable cell; null if there is none.</summary>
    readonly int? secondRow = cells.Find(cell => !front.Contains(cell))?.row;

    public static int HealthOf(TBaseArmyFormation cell) => cell.cfg!.MaxHp * cell.soliderCount;

    /// <summary>
    /// Brings a chosen soldier to the front or, if there is none to bring, takes another one away from it. Returns null if none are chosen.
    /// </summary>
    /// <param name="areOthersFar">Whether the others should go as far back as possible, instead of directly behind the front.</param>
    public PlacementMove? MoveToFront(bool areOthersFar = false) =>
        chosen is [] ? null : MoveAhead() ?? MoveBack(areOthersFar) ?? new(chosen[0], null);

    /// <summary>With a single drag, swaps the strongest soldier at the front with a weaker one from the row behind it.</summary>
    public PlacementMove? SwapRows()
    {
        if (soldiers.FindLast(front.Contains) is not { } strong) return null;

        var weak = soldiers.Find(cell => cell.row == secondRow && cell.armyId != strong.armyId && HealthOf(cell) < HealthOf(strong));
        return weak == null ? null : new(strong, weak);
    }

    /// <summary>Brings one of the strongest soldiers from further back to the row directly behind the front.</summary>
    public PlacementMove? MoveBehindFront()
    {
        var strongest = soldiers.TakeLast(StrongestCount).ToList();
        if (strongest.FindLast(cell => cell.row > secondRow) is not { } late) return null;

        var goal = cells.Find(cell => cell.row == secondRow && !strongest.Contains(cell) && cell.armyId != late.armyId);
        return goal == null ? null : new(late, goal);
    }

    /// <summary>Brings a chosen soldier to a cell at the front, but not onto a matching soldier, since they would merge.</summary>
    PlacementMove? MoveAhead()
    {
        if (chosen.Find(cell => !front.Contains(cell)) is not { } late) return null;

        var goal = front.Find(cell => !chosen.Contains(cell) && cell.armyId != late.armyId);
        return goal == null ? null : new(late, goal);
    }

    PlacementMove? MoveBack(bool isFar)
    {
        var other = soldiers.FindLast(cell => front.Contains(cell) && !chosen.Contains(cell));
        var free = cells.FindAll(cell => cell.armyId == 0 && !front.Contains(cell));
        return other == null || free is [] ? null : new(other, isFar ? free[^1] : free[0]);
    }
}

/// <param name="Soldiers">The cell to drag.</param>
/// <param name="Goal">The cell to drag it to; null if no move is necessary or possible.</param>
public readonly record struct PlacementMove(TBaseArmyFormation Soldiers, TBaseArmyFormation? Goal);
