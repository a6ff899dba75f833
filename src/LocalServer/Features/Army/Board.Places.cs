namespace LocalServer;

// Where somebody whom the player hasn't placed himself comes to stand: near others of his kind, and not where the player wants nobody.
sealed partial class Board
{
    public int FirstEmptyCell => EmptyCells.FirstOrDefault(NoCell);

    /// <summary>The free cells from the front to the back. Where the player wants nobody comes last.</summary>
    public IEnumerable<int> EmptyCells =>
        Enumerable.Range(0, Camp.CellCount).Where(pos => Cells[pos] == 0 && IsOpen(pos)).OrderBy(IsKeptFree);

    /// <summary>Who stands where, or stood there before all were called back.</summary>
    long[] Posts => IsDefense || player.Camp.CalledFrom is [] ? Cells : player.Camp.CalledFrom;

    /// <inheritdoc cref="Camp.Front"/>
    int[]? FrontInUse => IsDefense ? null : player.Camp.Front;

    public static bool IsInFront(int pos) => RowOf(pos) == 0;

    /// <summary>
    /// Finds a cell for somebody who comes unasked; <see cref="NoCell"/> if he should rather wait in the camp than stand where the player
    /// wants nobody. If only the front has room for somebody who strikes from afar, one who doesn't is moved there from behind, and leaves
    /// him his place.
    /// </summary>
    public int MakePlaceForNewcomer(long unit)
    {
        int pos = PlaceFor(unit);
        if (IsKeptFree(pos) && Room > 0) return NoCell;
        if (pos == NoCell || !IsInFront(pos) || !StrikesFromAfar(unit)) return pos;

        int behind = Array.FindIndex(Cells, Camp.BoardSide, other => IsSoldier(other) && !StrikesFromAfar(other));
        if (behind == NoCell) return pos;

        (Cells[pos], Cells[behind]) = (Cells[behind], 0);
        return behind;
    }

    /// <summary>Where a unit belongs, or else a free cell in the row closest to others of its kind, rather behind than ahead.</summary>
    public int PlaceFor(long unit)
    {
        int home = HomeOf(unit);
        if (home != NoCell) return home;

        int[] rowsOfKind = [.. PlacesOf(unit).Select(RowOf)];
        if (rowsOfKind is []) return PlaceByKind(unit);

        return EmptyCells.DefaultIfEmpty(NoCell).MinBy(pos => (IsKeptFree(pos), RowsToKind(pos), -RowOf(pos)));

        int RowsToKind(int pos) => rowsOfKind.Min(row => Math.Abs(row - RowOf(pos)));
    }

    /// <summary>Those who strike from afar stand at the back, everybody else in front.</summary>
    public int PlaceByKind(long unit) => StrikesFromAfar(unit) ? EmptyCells.DefaultIfEmpty(NoCell).MaxBy(RowOf) : FirstEmptyCell;

    /// <summary>The best free cell on which a unit, or somebody of its kind, stood before all were called back.</summary>
    public int HomeOf(long unit) => PlacesOf(unit).Where(pos => Cells[pos] == 0).OrderBy(OrderOfHonour).FirstOrDefault(NoCell);

    /// <summary>
    /// Sorts places for the strongest, the best first: in front only where the player has left somebody alone, then row by row from the
    /// back, the middle of each first. Behind those who take the first blows they last, or an army would lose by its merges.
    /// </summary>
    public (bool IsMisplaced, bool IsNotInUse, int FromBack, int Aside) OrderOfHonour(int pos)
    {
        bool isInUse = FrontInUse?.Contains(pos) == true;
        int aside = Math.Abs(pos % Camp.BoardSide - Camp.BoardSide / 2);
        return (IsMisplaced(pos), !isInUse, -RowOf(pos), aside);
    }

    /// <summary>Called after a move by hand. Whoever led others back wants only those in front who are there now.</summary>
    public void NoteFront(int from, int to)
    {
        if (IsDefense) return;

        bool hasLeftFront = from != NoCell && IsInFront(from) && Cells[from] == 0;
        bool isLedBack = hasLeftFront && (to == NoCell || !IsInFront(to));
        if (isLedBack || FrontInUse != null)
            player.Camp.Front = [.. Enumerable.Range(0, Camp.BoardSide).Where(pos => Cells[pos] > 0)];
    }

    IEnumerable<int> PlacesOf(long unit)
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

    /// <summary>Whether somebody fights from near, yet behind those whom he should shield. He gains nothing by that place.</summary>
    bool IsMisplaced(int pos)
    {
        long[] posts = Posts;
        return !StrikesFromAfar(posts[pos]) && posts.Take(RowOf(pos) * Camp.BoardSide).Any(StrikesFromAfar);
    }

    bool IsKeptFree(int pos) => FrontInUse != null && pos != NoCell && IsInFront(pos);

    bool StrikesFromAfar(long unit) => IsSoldier(unit) && player.Tables.Find<CArmy>((int)unit)?.StrikesFromAfar == true;

    static int RowOf(int pos) => pos / Camp.BoardSide;
}
