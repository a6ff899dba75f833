namespace LocalServer;

/// <summary>One side of a fight on the map: a line-up, a monster, or several line-ups together.</summary>
sealed record FightSide(double Health, double Attack)
{
    const double HealthPerPower = 7.4, AttackPerPower = .43;

    /// <summary>Kind of the largest group of soldiers; 0 for none.</summary>
    public int Kind { get; init; }

    /// <summary>Bonus on the side's own damage; .03 stands for 3 %.</summary>
    public double MoreDamage { get; init; }

    /// <summary>By how much the other side's damage is reduced; .03 stands for 3 %.</summary>
    public double LessDamage { get; init; }

    public static FightSide OfMonster(int power, int kind) => new(HealthPerPower * power, AttackPerPower * power) { Kind = kind };

    /// <summary>
    /// Creates a side whose health and attack are in the same proportion as these values. Apart from bonuses and kinds of soldiers, sides
    /// with the same power are equally strong.
    /// </summary>
    public static FightSide OfPeople(double power, double health, double attack)
    {
        double share = power * Math.Sqrt(HealthPerPower * AttackPerPower / Math.Max(1, health * attack));
        return new(share * health, share * attack);
    }

    /// <summary>Adds up the health and attack of several sides. Everything else is taken from the one with the most health.</summary>
    public static FightSide Joined(IReadOnlyCollection<FightSide> sides)
    {
        var strongest = sides.MaxBy(side => side.Health)!;
        return strongest with { Health = sides.Sum(side => side.Health), Attack = sides.Sum(side => side.Attack) };
    }
}

/// <summary>Everyone who fights on one side: their combined strength, and each of them as shown in reports.</summary>
sealed record Fighters(FightSide Side, IReadOnlyList<FightTroop> Troops)
{
    public static Fighters Joined(IReadOnlyCollection<Fighters> groups) =>
        new(FightSide.Joined([.. groups.Select(group => group.Side)]), [.. groups.SelectMany(group => group.Troops)]);
}

/// <param name="Loss">Share of its strength that the winner has lost. The loser has lost everything.</param>
readonly record struct FightOutcome(bool AttackerWins, double Loss, int Seconds)
{
    /// <summary>Whether nobody is left on either side.</summary>
    public bool IsDrawn => !AttackerWins && Loss >= 1;

    public double AttackerLoss => AttackerWins ? Loss : 1;
    public double DefenderLoss => AttackerWins ? 1 : Loss;
}

/// <summary>Decides fights on the map. It depends on neither the clock nor players, so any feature with fights can call it.</summary>
static class MapFight
{
    /// <summary>Everyone has the same defence. By the formula of the stages, 100 / 140 of the damage gets through.</summary>
    const double DefenceConstant = 100, Defence = 40;

    /// <summary>The share by which chance can shorten or lengthen the time that the attacker needs to win.</summary>
    const double Luck = .05;

    const int MaxSeconds = 12, MinSeconds = 5;

    /// <summary>If the winner would lose more than this, both sides are wiped out.</summary>
    const double MaxWinnerLoss = .99;

    /// <param name="roll">A random number from 0, which is the best luck for the attacker, to 1.</param>
    public static FightOutcome Decide(FightSide attacker, FightSide defender, double roll)
    {
        double attackersTime = SecondsToBeat(attacker, defender) * (1 - Luck + 2 * Luck * roll);
        double defendersTime = SecondsToBeat(defender, attacker);

        bool attackerWins = attackersTime < defendersTime;
        double loss = attackerWins ? attackersTime / defendersTime : defendersTime / attackersTime;
        if (loss > MaxWinnerLoss) return new(AttackerWins: false, Loss: 1, MaxSeconds);

        return new(attackerWins, loss, Math.Max(MinSeconds, (int)Math.Round(MaxSeconds * loss)));
    }

    /// <summary>Returns how many times stronger one side is than the other. At 1, only chance decides.</summary>
    public static double Compare(FightSide side, FightSide other) => Math.Sqrt(SecondsToBeat(other, side) / SecondsToBeat(side, other));

    /// <summary>Returns how long a side needs to win. For a side that deals no damage, that is practically forever.</summary>
    static double SecondsToBeat(FightSide side, FightSide other)
    {
        double kind = TableSet.DamageFactor(side.Kind, other.Kind);
        double bonuses = (1 + side.MoreDamage) * Math.Max(.1, 1 - other.LessDamage);
        double damage = side.Attack * DefenceConstant / (DefenceConstant + Defence) * kind * bonuses;
        return damage > 0 ? Math.Max(other.Health, 1) / damage : 1e12;
    }
}
