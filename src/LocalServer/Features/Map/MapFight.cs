namespace LocalServer;

/// <summary>One side of a fight on the map: a line-up, a monster, or several line-ups together.</summary>
sealed record FightSide(double Health, double Attack)
{
    const double HealthOfPower = 7.4, AttackOfPower = .43;

    /// <summary>The kind of the largest group of soldiers; 0 for none.</summary>
    public int Kind { get; init; }

    /// <summary>What the drills add to its own damage: .03 is 3 %.</summary>
    public double MoreDamage { get; init; }

    /// <summary>What the drills take off the other side's damage: .03 is 3 %.</summary>
    public double LessDamage { get; init; }

    public static FightSide OfMonster(int power, int kind) => new(HealthOfPower * power, AttackOfPower * power) { Kind = kind };

    /// <summary>
    /// People who bear more or strike harder than others, in the proportion of these figures. At the same power all are equally strong, so
    /// that players can trust the powers that they compare.
    /// </summary>
    public static FightSide OfPeople(double power, double health, double attack)
    {
        double share = power * Math.Sqrt(HealthOfPower * AttackOfPower / Math.Max(1, health * attack));
        return new(share * health, share * attack);
    }

    /// <summary>Several sides fight as one, in the manner of the strongest.</summary>
    public static FightSide Joined(IReadOnlyCollection<FightSide> sides)
    {
        var strongest = sides.MaxBy(side => side.Health)!;
        return strongest with { Health = sides.Sum(side => side.Health), Attack = sides.Sum(side => side.Attack) };
    }
}

/// <summary>Who fights on one side: what they are worth together, and each as reports show it.</summary>
sealed record Fighters(FightSide Side, IReadOnlyList<FightTroop> Troops)
{
    public static Fighters Joined(IReadOnlyCollection<Fighters> groups) =>
        new(FightSide.Joined([.. groups.Select(group => group.Side)]), [.. groups.SelectMany(group => group.Troops)]);
}

/// <param name="Loss">The share that the winner has lost. The loser has lost everything.</param>
readonly record struct FightOutcome(bool AttackerWins, double Loss, int Seconds)
{
    /// <summary>Nobody is left on either side, so all stays with the defender.</summary>
    public bool IsDrawn => !AttackerWins && Loss >= 1;

    public double AttackerLoss => AttackerWins ? Loss : 1;
    public double DefenderLoss => AttackerWins ? 1 : Loss;
}

/// <summary>Decides fights on the map. It knows neither clock nor players, so all that fight there can call it.</summary>
static class MapFight
{
    /// <summary>All defend themselves equally well, by the formula of the stages: of each blow 100 / 140 get through.</summary>
    const double DefenceConstant = 100, Defence = 40;

    /// <summary>How much sooner or later chance lets the attacker win.</summary>
    const double Luck = .05;

    const int LongestSeconds = 12, ShortestSeconds = 5;

    /// <summary>A winner who would lose more than this falls with the loser.</summary>
    const double MostToWin = .99;

    /// <param name="dice">A number from 0, the attacker's best luck, to 1.</param>
    public static FightOutcome Decide(FightSide attacker, FightSide defender, double dice)
    {
        double attackersTime = SecondsToBeat(attacker, defender) * (1 - Luck + 2 * Luck * dice);
        double defendersTime = SecondsToBeat(defender, attacker);

        bool attackerWins = attackersTime < defendersTime;
        double loss = attackerWins ? attackersTime / defendersTime : defendersTime / attackersTime;
        if (loss > MostToWin) return new(AttackerWins: false, Loss: 1, LongestSeconds);

        return new(attackerWins, loss, Math.Max(ShortestSeconds, (int)Math.Round(LongestSeconds * loss)));
    }

    /// <summary>How many times as strong as the other a side is: at 1 only chance decides.</summary>
    public static double Compare(FightSide side, FightSide other) => Math.Sqrt(SecondsToBeat(other, side) / SecondsToBeat(side, other));

    /// <summary>A side that can't strike takes for ever.</summary>
    static double SecondsToBeat(FightSide side, FightSide other)
    {
        double kind = TableSet.BlowOn(side.Kind, other.Kind);
        double drills = (1 + side.MoreDamage) * Math.Max(.1, 1 - other.LessDamage);
        double damage = side.Attack * DefenceConstant / (DefenceConstant + Defence) * kind * drills;
        return damage > 0 ? Math.Max(other.Health, 1) / damage : 1e12;
    }
}
