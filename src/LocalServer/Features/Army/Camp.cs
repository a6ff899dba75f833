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
        var starting = player.Tables.Find<CR8Config>(StartingCellsRow)?.Array ?? [];
        foreach (var (pos, armyId) in starting.Index())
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

static class CampSection
{
    extension(Player player)
    {
        public Camp Camp => player.Section<Camp>();

        public Board Board(BattleformationTp type = BattleformationTp.BftDefault) => new(player, type);
    }
}
