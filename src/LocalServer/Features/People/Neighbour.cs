namespace LocalServer;

/// <summary>
/// A lord played by the server. Whatever changes about neighbours by itself is derived from the time and from the players' progress instead
/// of being saved.
/// </summary>
sealed class Neighbour
{
    public const int LastStage = 60;

    /// <summary>Maximum number of days that neighbours are behind the players.</summary>
    public const double MaxDaysBehind = 3;

    /// <summary>Power of a player after 0, 5, 10 … 60 stages.</summary>
    static readonly double[]
        soldierPower =
        [
            300, 7_000, 33_000, 150_000, 340_000, 990_000, 2_300_000, 4_700_000, 12_000_000, 27_000_000, 50_000_000, 100_000_000,
            240_000_000,
        ],
        heroPower = [100, 950, 2_800, 7_700, 15_700, 34_000, 85_000, 205_000, 460_000, 1_160_000, 2_400_000, 5_800_000, 8_400_000];

    /// <summary>Castle level after 0, 10 … 60 stages.</summary>
    static readonly int[] castleLevels = [1, 5, 8, 10, 12, 14, 16];

    readonly Func<PlayersRoad> road;

    /// <summary>The stage that the neighbour has reached before the players start.</summary>
    readonly double start;

    /// <summary>Number of stages that the neighbour adds while following the players through all stages.</summary>
    readonly double growth;

    /// <summary>In milliseconds: how far the neighbour is behind the players.</summary>
    readonly double delay;

    /// <summary>Power in relation to that of an average player at the same stage; 1 means that they are equal.</summary>
    readonly double strength;

    /// <param name="place">From 0 for the weakest neighbour to 1 for the strongest.</param>
    public Neighbour(int number, double place, Func<PlayersRoad> road)
    {
        this.road = road;
        Number = number;

        double talent = Math.Clamp(place + .2 * (Dice("talent") - .5), 0, 1);

        // A neighbour begins between stages 2 and 64, and is between 5 and 72 after following the players through all stages.
        start = 2 + 62 * Math.Pow(place, 3);
        growth = Math.Max(0, 5 + 67 * talent - start);
        delay = double.Lerp(.5, MaxDaysBehind, Dice("delay")) * TimeSpan.MillisecondsPerDay;
        strength = .9 + .2 * Dice("strength");
    }

    /// <summary>Index among all neighbours. Weak ones come first.</summary>
    public int Number { get; }

    public long Id => NeighbourFeature.FirstId + Number;
    public string Name => Head.name;

    /// <summary>Name, picture and best hero.</summary>
    public required UnifyPlayerHead Head { get; init; }

    /// <summary>The alliance to which the neighbour originally belongs; null for none.</summary>
    public required AllianceCard? Alliance { get; init; }

    /// <summary>The neighbour's city is here, or on the nearest free ground.</summary>
    public required Coord Home { get; init; }

    /// <summary>Returns a number from 0 to 1 that is always the same for this neighbour, purpose and occasion, such as a day.</summary>
    public double Dice(string purpose, long occasion = 0) => FixedDice.Roll(purpose, Number, occasion);

    /// <summary>Returns the neighbour's current stage, 60 at most.</summary>
    public int StageAt(DateTimeOffset now) => Math.Min(LastStage, (int)Reached(now));

    public int CastleAt(DateTimeOffset now)
    {
        const int step = 10;
        int stage = StageAt(now);
        int before = castleLevels[stage / step];
        int after = castleLevels[Math.Min(stage / step + 1, castleLevels.Length - 1)];
        return before + (after - before) * (stage % step) / step;
    }

    public NeighbourPower PowerAt(DateTimeOffset now)
    {
        var usual = AveragePower(Reached(now));
        return usual with { Soldiers = (long)(strength * usual.Soldiers), Heroes = (long)(strength * usual.Heroes) };
    }

    /// <summary>
    /// Returns the neighbour's points in an arena season, an event or a ranking. They rise during two hours of each day, and never fall.
    /// </summary>
    public long ScoreAt(Contest contest, DateTimeOffset now)
    {
        double diligence = 1.5 * Math.Pow(Dice(contest.Key), 1.6);
        double firstHour = 22 * Dice(contest.Key + " hour");

        double days = Math.Clamp((now - contest.Start).TotalDays, 0, contest.Days);
        double hour = days % 1 * 24;
        double played = Math.Floor(days) + Math.Clamp((hour - firstHour) / 2, 0, 1);
        return (long)(diligence * contest.ActiveScore * played / contest.Days);
    }

    double Reached(DateTimeOffset now) => start + growth / LastStage * road().Followed(now, delay);

    /// <summary>Returns the power of an average player after this number of stages.</summary>
    public static NeighbourPower AveragePower(double stages) => new()
    {
        Soldiers = (long)PowerAfter(stages, soldierPower),
        Heroes = (long)PowerAfter(stages, heroPower),
        Research = 200 + 36 * Math.Min(LastStage, (int)stages),
    };

    /// <summary>Between two columns, and after the last one, the power grows by the same factor with each stage.</summary>
    static double PowerAfter(double stages, double[] columns)
    {
        const double step = 5;
        int column = Math.Min((int)(stages / step), columns.Length - 2);
        return columns[column] * Math.Pow(columns[column + 1] / columns[column], stages / step - column);
    }
}

/// <summary>A competition in which points are collected over several days.</summary>
/// <param name="Key">Different for each run, so that others win the next time.</param>
/// <param name="ActiveScore">Points that an active player collects over the whole time.</param>
sealed record Contest(string Key, DateTimeOffset Start, int Days, double ActiveScore);

readonly record struct NeighbourPower
{
    public long Soldiers { get; init; }
    public long Heroes { get; init; }
    public long Research { get; init; }

    public long Total => Soldiers + Heroes + Research;
}
