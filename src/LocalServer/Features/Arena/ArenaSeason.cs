using Game.Config;

namespace LocalServer;

/// <summary>A week in the arena. Its last hour is a break before the next season, in which no fights can be started.</summary>
/// <param name="Number">Seasons are numbered from 0.</param>
readonly record struct ArenaSeason(int Number, DateTimeOffset Start)
{
    public const int Days = 7;

    public DateTimeOffset End => Next - TimeSpan.FromSeconds(MetaConfig.Arena_Season_Waiting_Period);
    public DateTimeOffset Next => Start.AddDays(Days);

    public bool IsRunningAt(DateTimeOffset time) => time >= Start && time <= End;
}

/// <summary>The start of the first season, from which all others follow.</summary>
sealed class ArenaCalendar
{
    /// <summary>In milliseconds; 0 until a player has unlocked the arena.</summary>
    long firstStart;

    /// <summary>Starts the first season as if it had been running since yesterday, so that there is already a ranking.</summary>
    public void Open(DateTimeOffset now)
    {
        if (firstStart == 0)
            firstStart = new DateTimeOffset(now.UtcDateTime.Date.AddDays(-1), TimeSpan.Zero).ToUnixTimeMilliseconds();
    }

    public ArenaSeason At(DateTimeOffset time)
    {
        var first = DateTimeOffset.FromUnixTimeMilliseconds(firstStart);
        int number = Math.Max(0, (int)Math.Floor((time - first).TotalDays / ArenaSeason.Days));
        return new(number, first.AddDays(number * ArenaSeason.Days));
    }
}
