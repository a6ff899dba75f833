namespace UI;

/// <summary>One side of a fight, with its troops and their losses.</summary>
/// <param name="Losses">Losses of each troop by kind of soldier; empty if the report doesn't contain them.</param>
public sealed record ReportSide(
    IReadOnlyList<MCBITroopInfo> Troops, IReadOnlyList<MCBLITroopStat> Stats, IReadOnlyList<PlayerLoseDetail> Losses)
{
    const int RowsPerKind = 10_000;

    public MCBIPlayerInfo Leader { get; } = Troops[0].owner ?? new();

    public long Power => Stats.Sum(stat => LMail.GetPower(stat));
    public long Soldiers => Stats.Sum(stat => (long)stat.total);
    public long Loss => Stats.Sum(LossOf);
    public long Left => Stats.Sum(stat => stat.left);

    public bool IsPlayer => Leader.typ != OwnerTypeNpcOwner;

    /// <summary>Troops with at least one hero, each with its statistics (if known) and its kind of soldier.</summary>
    public IEnumerable<(MCBITroopInfo Troop, MCBLITroopStat? Stat, int Soldiers)> ShownTroops =>
        from entry in Troops.Index()
        where entry.Item.heroes is [_, ..]
        select (entry.Item, Stats.ElementAtOrDefault(entry.Index), SoldierKindOf(entry.Index));

    /// <summary>Number of soldiers who can no longer fight.</summary>
    public static long LossOf(MCBLITroopStat stat) => (long)stat.dead + stat.minor + stat.serious;

    /// <summary>
    /// A troop's kind of soldier; 0 if unknown. For a player's line-up, this is the largest group or, if the numbers aren't known, the
    /// first hero's kind.
    /// </summary>
    int SoldierKindOf(int place)
    {
        var troop = Troops[place];
        if (troop.owner?.typ == OwnerTypeNpcOwner)
            return CH<CR8NpcTroopClass>.I(troop.owner.npcTroopCfgID)?.NPCType ?? 0;

        var groups = Losses.Count == Troops.Count ? Losses[place].soldiers : [];
        return groups.MaxBy(group => group.maxNum)?.cfgID / RowsPerKind
            ?? CH<CR8Hero>.I(troop.heroes.FirstOrDefault()?.cfgID ?? 0)?.SoldiersType ?? 0;
    }
}
