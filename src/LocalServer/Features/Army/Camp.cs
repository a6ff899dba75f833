namespace LocalServer;

/// <summary>The player's soldier cards, on the cells of the board or waiting in the camp, and the heroes on the board.</summary>
sealed class Camp : IPlayerInitialized
{
    public const int Capacity = 100;
    public const int BoardSide = 7;
    public const int CellCount = BoardSide * BoardSide;
    const int StartingCellsRow = 1002;

    /// <summary>Number of waiting cards by army id.</summary>
    public Dictionary<int, int> Cards { get; } = [];

    /// <summary>An army id, a hero's id or 0 for each cell.</summary>
    public long[] Cells { get; } = new long[CellCount];

    /// <summary>The defence in the arena. It uses the same cards a second time.</summary>
    public long[] DefenseCells { get; } = new long[CellCount];

    /// <summary>
    /// The unit in each cell before the player recalled them; otherwise empty. Cleared when the player wins a normal stage, loses a fight,
    /// or merges all soldiers.
    /// </summary>
    public long[] CalledFrom { get; set; } = [];

    /// <summary>The cells of the front row that the player uses; null until they have moved a unit out of that row.</summary>
    public int[]? Front { get; set; }

    /// <summary>The highest merge level that the player has ever owned, by kind of soldier.</summary>
    public Dictionary<int, int> BestLevels { get; } = [];

    public void Start(Player player)
    {
        var starting = player.Tables.Find<CR8Config>(StartingCellsRow)?.Array ?? [];
        foreach (var (pos, armyId) in starting.Index())
        {
            Cells[pos] = armyId;
            if (player.Tables.Find<CArmy>(armyId) is { } army) RecordBestLevel(army);
        }
    }

    /// <summary>Records the card's level. Returns true if it is higher than that of any earlier card of this kind.</summary>
    public bool RecordBestLevel(CArmy army)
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
