namespace LocalServer;

/// <summary>One of the two formations, with the cards that are available for it. Only use it during one request.</summary>
sealed partial class Board
{
    public const int NoCell = -1;

    const long Locked = -1;

    readonly Player player;

    public Board(Player player, BattleformationTp type)
    {
        this.player = player;
        Type = type;
        Cells = IsDefense ? player.Camp.DefenseCells : player.Camp.Cells;
        Cards = IsDefense ? RefreshDefense(player.Camp) : player.Camp.Cards;
    }

    public BattleformationTp Type { get; }
    public long[] Cells { get; }
    public Dictionary<int, int> Cards { get; }

    public bool IsDefense => Type == BattleformationTp.BftDefense;
    public int UnitCount => Cells.Count(unit => unit > 0);
    public int Room => Camp.Capacity - Cards.Values.Sum();

    public static bool IsHero(long unit) => unit > CArmy.LastId;
    public static bool IsSoldier(long unit) => unit > 0 && !IsHero(unit);

    public bool IsOpen(int pos) =>
        pos is >= 0 and < Camp.CellCount
        && player.Tables.IsCellOpen(pos / Camp.BoardSide, pos % Camp.BoardSide, player.Progress.Stage, player.Progress.Era);

    public bool IsTaken(int pos) => pos is >= 0 and < Camp.CellCount && Cells[pos] > 0;

    public int Count(long armyId) => IsSoldier(armyId) ? Cards.GetValueOrDefault((int)armyId) : 0;

    /// <summary>Adds cards to the camp, or removes them. Heroes take no space there.</summary>
    public void Add(long unit, int count = 1)
    {
        if (!IsSoldier(unit)) return;

        Cards[(int)unit] = Count(unit) + count;
        if (Count(unit) == 0) Cards.Remove((int)unit);
    }

    /// <summary>Puts a unit on a cell. The previous one goes back to the camp.</summary>
    public void Place(int pos, long unit)
    {
        Add(Cells[pos]);
        Cells[pos] = unit;
    }

    /// <summary>Empties a cell. Its unit goes back to the camp.</summary>
    public void ReturnToCamp(int pos) => Place(pos, 0);

    /// <summary>Replaces two equal cards in the camp by one of the next level, and returns its army id.</summary>
    public int MergePair(int armyId)
    {
        int merged = armyId + 1;
        Add(armyId, -2);
        Add(merged);
        return merged;
    }

    /// <summary>Raises the soldier on the cell by a level after a merge.</summary>
    public void Promote(int pos) => Cells[pos]++;

    public BattleFormation ToFormation()
    {
        var cells = Cells.Select((unit, pos) => unit > 0 || IsOpen(pos) ? unit : Locked);
        return new() { List = [.. cells] };
    }

    public CampInfo ToCamp() => new() { Capacity = Camp.Capacity, soldiers = new(Cards) };

    public void SendCards() => player.Send(new CampInfoNtf { tp = Type, info = ToCamp() });

    public void SendCells() => player.Send(new BattleFormationNtf { tp = Type, info = ToFormation() });

    public void Notify()
    {
        SendCards();
        SendCells();
    }

    /// <summary>Sends the actual state before a refusal, since the client never undoes the moves it has already made.</summary>
    public T Refuse<T>(T answer) where T : IMessage
    {
        Notify();
        return answer;
    }

    /// <summary>
    /// Removes soldiers from the defence that have been merged or sold since, and heroes that were bound to another hero in it. If no units
    /// are left, the defence starts as a copy of the attack.
    /// </summary>
    /// <returns>The cards that are available for the defence.</returns>
    Dictionary<int, int> RefreshDefense(Camp camp)
    {
        var free = new Dictionary<int, int>(camp.Cards);
        foreach (long unit in camp.Cells.Where(IsSoldier)) free.Increase((int)unit);

        if (!Cells.Any(unit => IsHero(unit) || free.ContainsKey((int)unit))) camp.Cells.CopyTo(Cells);
        for (int pos = 0; pos < Cells.Length; pos++)
        {
            long partner = player.Heroes.Find(Cells[pos])?.SymbiontMajor ?? 0;
            if (partner > 0 && Cells.Contains(partner)) Cells[pos] = 0;
            if (!IsSoldier(Cells[pos])) continue;

            if (free.GetValueOrDefault((int)Cells[pos]) > 0)
                free[(int)Cells[pos]]--;
            else
                Cells[pos] = 0;
        }

        return free.Where(card => card.Value > 0).ToDictionary();
    }
}
