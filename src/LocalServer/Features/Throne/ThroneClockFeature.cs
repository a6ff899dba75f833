namespace LocalServer;

/// <summary>When alliances fight for the throne: for one hour on every second server day. The hour is chosen by the king.</summary>
sealed class ThroneClockFeature(World world, EventCalendarFeature calendar)
{
    public const int MaxHours = 16;

    const int EarliestHour = 4;
    const long Hour = TimeSpan.MillisecondsPerHour;
    const long Day = TimeSpan.MillisecondsPerDay;
    const long Round = 2 * Day;

    ThronePlan Plan => world.Alliances.Peek<ThronePlan>();

    long FirstRound => calendar.FirstDay * Day;

    /// <summary>Returns the part of a round at this time.</summary>
    /// <param name="time">In milliseconds, like all times here.</param>
    public ThroneStage StageAt(long time)
    {
        int number = RoundAt(time);
        var parts = PartsOf(number);
        var part = parts.Last(part => part.Start <= time);
        long battle = BattleOf(number);
        return new(number, part.Status, part.Start, EndOf(number, part.Status), time < battle ? battle : BattleOf(number + 1));
    }

    /// <summary>Returns when the battle of a round begins. It lasts for an hour.</summary>
    public long BattleOf(int number) => StartOf(number) + Day + (EarliestHour + Plan.HoursOf(number)) * Hour;

    public long EndOf(int number, ThroneActStatus status)
    {
        var next = PartsOf(number).FirstOrDefault(part => part.Status > status);
        return next.Start != 0 ? next.Start : StartOf(number + 1);
    }

    public int RoundAt(long time) => (int)((time + Plan.Ahead - FirstRound) / Round);

    /// <summary>Returns by how many hours the next battle is postponed.</summary>
    public int HoursAt(long time) => Plan.HoursOf(NextBattleRound(time));

    public void Postpone(int hours, long time)
    {
        int next = NextBattleRound(time);
        var plan = world.Alliances.Get<ThronePlan>();
        plan.HoursBefore = plan.HoursOf(next - 1);
        plan.Hours = hours;
        plan.Since = next;
    }

    /// <summary>Moves only this clock forward, to the beginning of the next part of this kind.</summary>
    public void GoTo(ThroneActStatus status, long time)
    {
        int number = RoundAt(time);
        var parts = PartsOf(number).Concat(PartsOf(number + 1));
        var next = parts.First(part => part.Status == status && part.Start > time);
        world.Alliances.Get<ThronePlan>().Ahead += next.Start - time;
    }

    /// <summary>Returns the round of the next battle: the current one, unless its battle has already begun.</summary>
    int NextBattleRound(long time)
    {
        int number = RoundAt(time);
        return time < BattleOf(number) ? number : number + 1;
    }

    long StartOf(int number) => FirstRound + number * Round - Plan.Ahead;

    (ThroneActStatus Status, long Start)[] PartsOf(int number)
    {
        long start = StartOf(number);
        long battle = BattleOf(number);
        return
        [
            (ThroneActStatusPrepare, start),
            (ThroneActStatusPreheate, start + Day),
            (ThroneActStatusBattleBefore, battle - Hour),
            (ThroneActStatusBattle, battle),
            (ThroneActStatusBattleAfter, battle + Hour),
        ];
    }
}

/// <summary>A part of a two-day round.</summary>
/// <param name="Number">Number of the round, from 0.</param>
/// <param name="NextBattle">When the next battle begins. During a battle, this is the one after it.</param>
readonly record struct ThroneStage(int Number, ThroneActStatus Status, long Start, long End, long NextBattle);

sealed class ThronePlan
{
    /// <summary>By how many hours battles are postponed, from the round in <see cref="Since"/> on.</summary>
    public int Hours { get; set; } = 15;

    /// <summary>By how many hours earlier battles were postponed.</summary>
    public int HoursBefore { get; set; } = 15;

    /// <summary>The first round to which <see cref="Hours"/> applies.</summary>
    public int Since { get; set; }

    /// <summary>In milliseconds: how far a developer has moved this clock forward.</summary>
    public long Ahead { get; set; }

    public int HoursOf(int round) => round >= Since ? Hours : HoursBefore;
}
