namespace LocalServer;

/// <summary>
/// The record of a fight, with the line-ups of both sides and their losses. Reports and the detailed log are created from it.
/// </summary>
/// <param name="Id">Assigned when the record is stored for a player; 0 before that.</param>
sealed record FightRecord(
    IReadOnlyList<FightTroop> Attackers, IReadOnlyList<FightTroop> Defenders, bool AttackerWins, int Seconds, long Id = 0)
{
    /// <summary>Whether the defenders were monsters, including those that guard something.</summary>
    public bool IsHunt => Defenders[0].Info.owner.typ == OwnerTypeNpcOwner;

    /// <summary>Whether both sides have lost everything.</summary>
    public bool IsDraw => !AttackerWins && Defenders.Any(troop => troop.Total > 0) && Defenders.All(troop => troop.Left == 0);

    /// <summary>
    /// Creates the record from both sides and the outcome that was decided. Within a side, the damage is divided according to strength.
    /// </summary>
    public static FightRecord Of(Fighters attackers, Fighters defenders, FightOutcome outcome)
    {
        bool isHunt = defenders.Troops[0].Info.owner.typ == OwnerTypeNpcOwner;

        // In a fight with monsters, the attackers are only wounded, while the monsters die.
        double attackersDeadShare = isHunt ? 0 : LineupHealthFeature.DeadShare;
        double defendersDeadShare = isHunt ? 1 : LineupHealthFeature.DeadShare;

        double doneByAttackers = defenders.Side.Health * outcome.DefenderLoss;
        double doneByDefenders = attackers.Side.Health * outcome.AttackerLoss;
        return new(
            WithLosses(attackers.Troops, outcome.AttackerLoss, attackersDeadShare, doneByAttackers),
            WithLosses(defenders.Troops, outcome.DefenderLoss, defendersDeadShare, doneByDefenders),
            outcome.AttackerWins,
            outcome.Seconds);
    }

    static IReadOnlyList<FightTroop> WithLosses(IReadOnlyList<FightTroop> troops, double loss, double deadShare, double damage)
    {
        if (troops is [var alone]) return [alone.WithLosses(loss, deadShare, (long)damage)];

        double strength = Math.Max(1, troops.Sum(troop => (double)troop.Info.combatPower));
        return [.. troops.Select(troop => troop.WithLosses(loss, deadShare, ShareOf(troop)))];

        long ShareOf(FightTroop troop) => (long)(damage * (troop.Info.combatPower / strength));
    }
}

/// <summary>A line-up or a monster as it was before a fight, with its losses.</summary>
/// <param name="Damage">The damage that it did to the other side.</param>
/// <param name="Bonuses">The bonuses that reports show, in ten-thousandths.</param>
sealed record FightTroop(MCBITroopInfo Info, IReadOnlyList<MCBLDSoldierStat> Soldiers, IReadOnlyList<ReportBuff> Bonuses, long Damage = 0)
{
    public int Total => Soldiers.Sum(kind => kind.maxNum);
    public int Lost => Soldiers.Sum(kind => kind.dead + kind.minor);
    public int Left => Total - Lost;

    /// <param name="loss">The share that was lost.</param>
    /// <param name="deadShare">The share of the losses that is dead, and can't be healed.</param>
    public FightTroop WithLosses(double loss, double deadShare, long damage) =>
        this with { Damage = damage, Soldiers = [.. Soldiers.Select(kind => WithLosses(kind, loss, deadShare))] };

    static MCBLDSoldierStat WithLosses(MCBLDSoldierStat kind, double loss, double deadShare)
    {
        int lost = (int)(loss * kind.maxNum);
        int dead = (int)(deadShare * loss * kind.maxNum);
        return new() { cfgID = kind.cfgID, maxNum = kind.maxNum, dead = dead, minor = lost - dead };
    }
}

/// <summary>The player has taken part in a fight on the map.</summary>
sealed record FoughtOnMap(FightRecord Fight) : PlayerEvent;
