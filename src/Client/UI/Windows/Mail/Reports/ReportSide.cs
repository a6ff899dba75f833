namespace UI;

/// <summary>One side of a fight: its troops, and for each what became of it.</summary>
/// <param name="Losses">What each troop lost of each kind of soldier; empty if the reader wasn't told.</param>
public sealed record ReportSide(
    IReadOnlyList<MCBITroopInfo> Troops, IReadOnlyList<MCBLITroopStat> Stats, IReadOnlyList<PlayerLoseDetail> Losses)
{
    const int RowsOfKind = 10_000;

    public MCBIPlayerInfo Leader { get; } = Troops[0].owner ?? new();

    public long Power => Stats.Sum(stat => LMail.GetPower(stat));
    public long Soldiers => Stats.Sum(stat => (long)stat.total);
    public long Loss => Stats.Sum(LossOf);
    public long Left => Stats.Sum(stat => stat.left);

    public bool IsPlayer => Leader.typ != OwnerTypeNpcOwner;

    /// <summary>The troops that have a hero to show, each with what is known of it and its kind of soldiers.</summary>
    public IEnumerable<(MCBITroopInfo Troop, MCBLITroopStat? Stat, int Soldiers)> ShownTroops =>
        from entry in Troops.Index()
        where entry.Item.heroes is [_, ..]
        select (entry.Item, Stats.ElementAtOrDefault(entry.Index), SoldiersOf(entry.Index));

    /// <summary>All who can't fight any more.</summary>
    public static long LossOf(MCBLITroopStat stat) => (long)stat.dead + stat.minor + stat.serious;

    /// <summary>
    /// A troop's kind of soldiers; 0 when nobody knows. Of a player's line-up the largest group counts, or where that isn't told, the first
    /// hero's kind.
    /// </summary>
    int SoldiersOf(int place)
    {
        var troop = Troops[place];
        if (troop.owner?.typ == OwnerTypeNpcOwner)
            return CH<CR8NpcTroopClass>.I(troop.owner.npcTroopCfgID)?.NPCType ?? 0;

        var groups = Losses.Count == Troops.Count ? Losses[place].soldiers : [];
        return groups.MaxBy(group => group.maxNum)?.cfgID / RowsOfKind
            ?? CH<CR8Hero>.I(troop.heroes.FirstOrDefault()?.cfgID ?? 0)?.SoldiersType ?? 0;
    }
}
