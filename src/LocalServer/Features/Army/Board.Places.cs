namespace LocalServer;

// Finds cells for units that the player hasn't placed, near others of their kind if possible.
sealed partial class Board
{
    public int FirstEmptyCell => EmptyCells.FirstOrDefault(NoCell);

    /// <summary>Free cells from front to back. Those that the player wants to keep free come last.</summary>
    public IEnumerable<int> EmptyCells =>
        Enumerable.Range(0, Camp.CellCount).Where(pos => Cells[pos] == 0 && IsOpen(pos)).OrderBy(IsKeptFree);

    /// <summary>The unit in each cell; after a recall, the one that stood there before.</summary>
    long[] Posts => IsDefense || player.Camp.CalledFrom is [] ? Cells : player.Camp.CalledFrom;

    /// <inheritdoc cref="Camp.Front"/>
    int[]? FrontInUse => IsDefense ? null : player.Camp.Front;

    public static bool IsInFront(int pos) => RowOf(pos) == 0;

    /// <summary>
    /// Finds a cell for a unit that the player hasn't placed; <see cref="NoCell"/> if all are taken, or if the camp has room and the best
    /// cell is one that the player wants to keep free. If a ranged unit would end up in the front row, a melee soldier from behind, if
    /// there is one, is moved there, and the ranged unit gets its cell.
    /// </summary>
    public int FindCellForNewUnit(long unit)
    {
        int pos = FindCellFor(unit);
        if (IsKeptFree(pos) && Room > 0) return NoCell;
        if (pos == NoCell || !IsInFront(pos) || !IsRanged(unit)) return pos;

        int behind = Array.FindIndex(Cells, Camp.BoardSide, other => IsSoldier(other) && !IsRanged(other));
        if (behind == NoCell) return pos;

        (Cells[pos], Cells[behind]) = (Cells[behind], 0);
        return behind;
    }

    /// <summary>
    /// Returns the unit's former cell, or else a free cell in the row closest to others of its kind, preferably behind them. Without any
    /// others, its kind alone decides. Returns <see cref="NoCell"/> if no cell is free.
    /// </summary>
    public int FindCellFor(long unit)
    {
        int home = FindPreviousCell(unit);
        if (home != NoCell) return home;

        int[] rowsOfKind = [.. PreviousCellsOf(unit).Select(RowOf)];
        if (rowsOfKind is []) return FindCellByKind(unit);

        return EmptyCells.DefaultIfEmpty(NoCell).MinBy(pos => (IsKeptFree(pos), RowsToKind(pos), -RowOf(pos)));

        int RowsToKind(int pos) => rowsOfKind.Min(row => Math.Abs(row - RowOf(pos)));
    }

    /// <summary>Ranged units go to the back, all others to the front.</summary>
    public int FindCellByKind(long unit) => IsRanged(unit) ? EmptyCells.DefaultIfEmpty(NoCell).MaxBy(RowOf) : FirstEmptyCell;

    /// <summary>Returns the best free cell where the unit, or another of its kind, stood before all units were recalled.</summary>
    public int FindPreviousCell(long unit) =>
        PreviousCellsOf(unit).Where(pos => Cells[pos] == 0).OrderBy(CellPriority).FirstOrDefault(NoCell);

    /// <summary>
    /// Sort key for the cells of the strongest units, best first: those in the front row where the player has left units on purpose, then
    /// row by row from the back, each from the middle. Misplaced ones come last. Behind the units that take the first hits, the strongest
    /// survive longer.
    /// </summary>
    public (bool IsMisplaced, bool IsNotInUse, int RowsFromBack, int ColumnsFromMiddle) CellPriority(int pos)
    {
        bool isInUse = FrontInUse?.Contains(pos) == true;
        int aside = Math.Abs(pos % Camp.BoardSide - Camp.BoardSide / 2);
        return (IsMisplaced(pos), !isInUse, -RowOf(pos), aside);
    }

    /// <summary>
    /// Must be called after a manual move. Once the player has moved a unit out of the front row, only the cells still in use there count
    /// as wanted.
    /// </summary>
    public void UpdateFront(int from, int to)
    {
        if (IsDefense) return;

        bool hasLeftFront = from != NoCell && IsInFront(from) && Cells[from] == 0;
        bool isLedBack = hasLeftFront && (to == NoCell || !IsInFront(to));
        if (isLedBack || FrontInUse != null)
            player.Camp.Front = [.. Enumerable.Range(0, Camp.BoardSide).Where(pos => Cells[pos] > 0)];
    }

    IEnumerable<int> PreviousCellsOf(long unit)
    {
        long[] posts = Posts;
        return Enumerable.Range(0, Camp.CellCount).Where(pos => IsAlike(posts[pos], unit));

        static bool IsAlike(long one, long other)
        {
            if (IsHero(one)) return one == other;
            return one > 0 && KindOf(one) == KindOf(other);
        }

        static long KindOf(long armyId) => armyId / CArmy.IdsPerKind;
    }

    /// <summary>Whether the cell is behind ranged units without holding one itself. A melee unit there can't shield them.</summary>
    bool IsMisplaced(int pos)
    {
        long[] posts = Posts;
        return !IsRanged(posts[pos]) && posts.Take(RowOf(pos) * Camp.BoardSide).Any(IsRanged);
    }

    bool IsKeptFree(int pos) => FrontInUse != null && pos != NoCell && IsInFront(pos);

    bool IsRanged(long unit) => IsSoldier(unit) && player.Tables.Find<CArmy>((int)unit)?.IsRanged == true;

    static int RowOf(int pos) => pos / Camp.BoardSide;
}
