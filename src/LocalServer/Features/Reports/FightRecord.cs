namespace LocalServer;

/// <summary>All that is told about a fight comes from here: the report, its losses and bonuses, and the story line by line.</summary>
/// <param name="Id">Given with the first report.</param>
sealed record FightRecord(
    IReadOnlyList<FightTroop> Attackers, IReadOnlyList<FightTroop> Defenders, bool AttackerWins, int Seconds, long Id = 0)
{
    /// <summary>Monsters have defended themselves, or what they guard.</summary>
    public bool IsHunt => Defenders[0].Info.owner.typ == OwnerTypeNpcOwner;

    /// <summary>Both sides have lost everything.</summary>
    public bool IsDrawn => !AttackerWins && Defenders.Any(troop => troop.Total > 0) && Defenders.All(troop => troop.Left == 0);
}

/// <summary>A line-up or a monster as it went into a fight, and what became of it.</summary>
/// <param name="Soldiers">One entry for each kind.</param>
/// <param name="Damage">What it did to the others.</param>
/// <param name="Bonuses">The bonuses that counted, in ten-thousandths.</param>
sealed record FightTroop(MCBITroopInfo Info, IReadOnlyList<MCBLDSoldierStat> Soldiers, IReadOnlyList<ReportBuff> Bonuses, long Damage = 0)
{
    public int Total => Soldiers.Sum(kind => kind.maxNum);
    public int Lost => Soldiers.Sum(kind => kind.dead + kind.minor);
    public int Left => Total - Lost;

    /// <param name="loss">The share that was lost.</param>
    /// <param name="fallen">The share of these that nobody heals.</param>
    public FightTroop After(double loss, double fallen, long damage) =>
        this with { Damage = damage, Soldiers = [.. Soldiers.Select(kind => After(kind, loss, fallen))] };

    static MCBLDSoldierStat After(MCBLDSoldierStat kind, double loss, double fallen)
    {
        int lost = (int)(loss * kind.maxNum);
        int dead = (int)(fallen * loss * kind.maxNum);
        return new() { cfgID = kind.cfgID, maxNum = kind.maxNum, dead = dead, minor = lost - dead };
    }
}

/// <summary>The player has taken part in a fight on the map.</summary>
sealed record FoughtOnMap(FightRecord Fight) : PlayerEvent;
