namespace LocalServer;

/// <summary>The player's soldier cards and heroes: on the cells of the board, or waiting in the camp.</summary>
sealed class Camp : IStartsWithPlayer
{
    public const int Capacity = 100;
    public const int BoardSide = 7;
    public const int CellCount = BoardSide * BoardSide;
    const int StartingCellsRow = 1002;

    /// <summary>How many cards of each army id wait.</summary>
    public Dictionary<int, int> Cards { get; } = [];

    /// <summary>An army id, a hero's id or 0 for each cell.</summary>
    public long[] Cells { get; } = new long[CellCount];

    /// <summary>The arena's defence. It places the same cards a second time.</summary>
    public long[] DefenseCells { get; } = new long[CellCount];

    /// <summary>Who stood where when the player called everybody back. The next fight forgets it.</summary>
    public long[] CalledFrom { get; set; } = [];

    /// <summary>
    /// The cells of the front row that the player uses, once he has led somebody back out of it. From then on nobody steps beside those who
    /// stand there while another cell is free.
    /// </summary>
    public int[]? Front { get; set; }

    /// <summary>The highest merge level ever owned, by kind of soldier.</summary>
    public Dictionary<int, int> BestLevels { get; } = [];

    public void Start(Player player)
    {
        foreach (var (pos, armyId) in (player.Tables.Find<CR8Config>(StartingCellsRow)?.Array ?? []).Index())
        {
            Cells[pos] = armyId;
            if (player.Tables.Find<CArmy>(armyId) is { } army) Meet(army);
        }
    }

    /// <summary>True if no card of this kind was ever as high.</summary>
    public bool Meet(CArmy army)
    {
        if (army.Quality <= BestLevels.GetValueOrDefault(army.ArmyType)) return false;

        BestLevels[army.ArmyType] = army.Quality;
        return true;
    }
}

/// <summary>One of the two formations with the cards that are free for it, for the length of a request.</summary>
sealed class Board
{
    public const int NoCell = -1;
    const long Locked = -1;

    readonly Player player;

    public Board(Player player, BattleformationTp type)
    {
        this.player = player;
        Type = type;
        Cells = IsDefense ? player.Camp.DefenseCells : player.Camp.Cells;
        Cards = IsDefense ? SettleDefense(player.Camp) : player.Camp.Cards;
    }

    public BattleformationTp Type { get; }
    public long[] Cells { get; }
    public Dictionary<int, int> Cards { get; }

    public bool IsDefense => Type == BattleformationTp.BftDefense;
    public int UnitCount => Cells.Count(unit => unit > 0);
    public int Room => Camp.Capacity - Cards.Values.Sum();
    public int FirstEmptyCell => EmptyCells.FirstOrDefault(NoCell);

    /// <summary>From the front to the back; where the player wants nobody comes last.</summary>
    public IEnumerable<int> EmptyCells =>
        Enumerable.Range(0, Camp.CellCount).Where(pos => Cells[pos] == 0 && IsOpen(pos)).OrderBy(IsKeptFree);

    public static bool IsHero(long unit) => unit > 100_000_000;
    public static bool IsSoldier(long unit) => unit > 0 && !IsHero(unit);
    public static bool IsInFront(int pos) => RowOf(pos) == 0;

    /// <summary>Where a unit belongs, or else a free cell in the row closest to others of its kind, rather behind them than ahead.</summary>
    public int PlaceFor(long unit)
    {
        if (HomeOf(unit) is not NoCell and var home) return home;

        int[] rows = [.. PlacesOf(unit).Select(RowOf)];
        return rows is []
            ? PlaceByKind(unit)
            : EmptyCells.DefaultIfEmpty(NoCell).MinBy(pos => (IsKeptFree(pos), rows.Min(row => Math.Abs(row - RowOf(pos))), -RowOf(pos)));
    }

    /// <summary>The best free cell on which a unit, or somebody of its kind, stood before all were called back.</summary>
    public int HomeOf(long unit) => PlacesOf(unit).Where(pos => Cells[pos] == 0).OrderBy(HonourOf).FirstOrDefault(NoCell);

    /// <summary>
    /// The strongest stand behind those who take the first blows, and in the middle of their row. Less is better. In front they fell first, and
    /// who merged all lost more fights than who hardly merged. Only whom the player has left alone there is meant to be strong. But nobody who
    /// fights from near gains a place behind those whom he should shield.
    /// </summary>
    public (bool IsShielded, int Row, int Aside) HonourOf(int pos) =>
        (IsShielded(pos), IsLeftInFront(pos) ? -Camp.BoardSide : -RowOf(pos), Math.Abs(pos % Camp.BoardSide - Camp.BoardSide / 2));

    /// <summary>
    /// Who comes unasked rather waits in the camp than stand where the player wants nobody. If only the front has room for somebody who strikes
    /// from afar, one who doesn't goes there from behind, and leaves him his place.
    /// </summary>
    public int PlaceForNewcomer(long unit)
    {
        int pos = PlaceFor(unit);
        if (IsKeptFree(pos) && Room > 0) return NoCell;
        if (pos == NoCell || !IsInFront(pos) || !StrikesFromAfar(unit)) return pos;

        int behind = Array.FindIndex(Cells, Camp.BoardSide, other => IsSoldier(other) && !StrikesFromAfar(other));
        if (behind == NoCell) return pos;

        (Cells[pos], Cells[behind]) = (Cells[behind], 0);
        return behind;
    }

    /// <summary>Who strikes from afar stands at the back, everybody else in front.</summary>
    public int PlaceByKind(long unit) => StrikesFromAfar(unit) ? EmptyCells.DefaultIfEmpty(NoCell).MaxBy(RowOf) : FirstEmptyCell;

    public bool IsOpen(int pos) =>
        pos is >= 0 and < Camp.CellCount
        && player.Tables.IsCellOpen(pos / Camp.BoardSide, pos % Camp.BoardSide, player.Progress.Stage, player.Progress.Era);

    public bool IsTaken(int pos) => pos is >= 0 and < Camp.CellCount && Cells[pos] > 0;

    public int Count(long armyId) => IsSoldier(armyId) ? Cards.GetValueOrDefault((int)armyId) : 0;

    /// <summary>Puts cards into the camp, or takes them out. A hero needs no place there.</summary>
    public void Add(long unit, int count = 1)
    {
        if (!IsSoldier(unit)) return;

        Cards[(int)unit] = Count(unit) + count;
        if (Count(unit) == 0) Cards.Remove((int)unit);
    }

    /// <summary>Whoever stood on the cell goes back to the camp.</summary>
    public void Place(int pos, long unit)
    {
        Add(Cells[pos]);
        Cells[pos] = unit;
    }

    public BattleFormation ToFormation()
    {
        var cells = Cells.Select((unit, pos) => unit > 0 || IsOpen(pos) ? unit : Locked);
        return new() { List = [.. cells] };
    }

    public void TellCards() =>
        player.Send(new CampInfoNtf { tp = Type, info = new CampInfo { Capacity = Camp.Capacity, soldiers = new(Cards) } });

    public void TellCells() => player.Send(new BattleFormationNtf { tp = Type, info = ToFormation() });

    public void Tell()
    {
        TellCards();
        TellCells();
    }

    /// <summary>The player has moved somebody by hand: whoever led others back wants only those in front who are there now.</summary>
    public void NoteFront(int from, int to)
    {
        if (IsDefense) return;

        bool isLedBack = from != NoCell && IsInFront(from) && Cells[from] == 0 && (to == NoCell || !IsInFront(to));
        if (isLedBack || player.Camp.Front != null)
            player.Camp.Front = [.. Enumerable.Range(0, Camp.BoardSide).Where(pos => Cells[pos] > 0)];
    }

    /// <summary>Who stands where, or stood there before all were called back.</summary>
    long[] Before => IsDefense || player.Camp.CalledFrom is [] ? Cells : player.Camp.CalledFrom;

    IEnumerable<int> PlacesOf(long unit)
    {
        long[] before = Before;
        return Enumerable.Range(0, Camp.CellCount).Where(pos => IsAlike(before[pos], unit));

        static bool IsAlike(long one, long other) => IsHero(one) ? one == other : one > 0 && KindOf(one) == KindOf(other);
        static long KindOf(long card) => card / 1000;
    }

    bool StrikesFromAfar(long unit) => IsSoldier(unit) && player.Tables.Find<CArmy>((int)unit)?.StrikesFromAfar == true;

    /// <summary>Who fights from near stands there, behind others who strike from afar.</summary>
    bool IsShielded(int pos) => !StrikesFromAfar(Before[pos]) && Before.Take(RowOf(pos) * Camp.BoardSide).Any(StrikesFromAfar);

    bool IsKeptFree(int pos) => !IsDefense && player.Camp.Front != null && pos != NoCell && IsInFront(pos);

    bool IsLeftInFront(int pos) => !IsDefense && player.Camp.Front?.Contains(pos) == true;

    static int RowOf(int pos) => pos / Camp.BoardSide;

    // What was merged or sold meanwhile leaves the defence, and so does a hero who was linked to another one there. A defence that nobody is
    // left in starts as a copy of the attack.
    Dictionary<int, int> SettleDefense(Camp camp)
    {
        var free = new Dictionary<int, int>(camp.Cards);
        foreach (long unit in camp.Cells.Where(IsSoldier)) free.Increase((int)unit);

        if (!Cells.Any(unit => IsHero(unit) || free.ContainsKey((int)unit))) camp.Cells.CopyTo(Cells);
        for (int pos = 0; pos < Cells.Length; pos++)
        {
            if (player.Heroes.Find(Cells[pos]) is { SymbiontMajor: > 0 and var partner } && Cells.Contains(partner)) Cells[pos] = 0;
            if (!IsSoldier(Cells[pos])) continue;

            if (free.GetValueOrDefault((int)Cells[pos]) > 0)
                free[(int)Cells[pos]]--;
            else
                Cells[pos] = 0;
        }
        return free.Where(card => card.Value > 0).ToDictionary();
    }
}

static class CampSection
{
    extension(Player player)
    {
        public Camp Camp => player.Section<Camp>();

        public Board Board(BattleformationTp type = BattleformationTp.BftDefault) => new(player, type);
    }
}
