namespace LocalServer;

/// <summary>One of the two formations with the cards that are free for it, for the length of a request.</summary>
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
        Cards = IsDefense ? SettleDefense(player.Camp) : player.Camp.Cards;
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

    /// <summary>Leaves the cell empty. Whoever stood there goes back to the camp.</summary>
    public void SendBack(int pos) => Place(pos, 0);

    /// <summary>Puts a card of the next level in the place of two equal ones in the camp, and returns its army id.</summary>
    public int MergePair(int armyId)
    {
        int merged = armyId + 1;
        Add(armyId, -2);
        Add(merged);
        return merged;
    }

    /// <summary>Whoever stands on the cell has merged with another like him, and is of the next level now.</summary>
    public void Promote(int pos) => Cells[pos]++;

    public BattleFormation ToFormation()
    {
        var cells = Cells.Select((unit, pos) => unit > 0 || IsOpen(pos) ? unit : Locked);
        return new() { List = [.. cells] };
    }

    public CampInfo ToCamp() => new() { Capacity = Camp.Capacity, soldiers = new(Cards) };

    public void TellCards() => player.Send(new CampInfoNtf { tp = Type, info = ToCamp() });

    public void TellCells() => player.Send(new BattleFormationNtf { tp = Type, info = ToFormation() });

    public void Tell()
    {
        TellCards();
        TellCells();
    }

    /// <summary>After a refusal the client hears how things are, since it never undoes what it has already moved.</summary>
    public T Refuse<T>(T answer) where T : IMessage
    {
        Tell();
        return answer;
    }

    /// <summary>
    /// What was merged or sold meanwhile leaves the defence, and so does a hero who was linked to another one there. A defence in which
    /// nobody is left starts as a copy of the attack.
    /// </summary>
    /// <returns>The cards that are free for the defence.</returns>
    Dictionary<int, int> SettleDefense(Camp camp)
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
