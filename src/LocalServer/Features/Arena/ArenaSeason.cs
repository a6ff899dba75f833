using Game.Config;

namespace LocalServer;

/// <summary>A week of the arena. Its last hour belongs to nobody: the next season waits.</summary>
/// <param name="Number">The seasons are counted from 0.</param>
readonly record struct ArenaSeason(int Number, DateTimeOffset Start)
{
    public const int Days = 7;

    public DateTimeOffset End => Next - TimeSpan.FromSeconds(MetaConfig.Arena_Season_Waiting_Period);
    public DateTimeOffset Next => Start.AddDays(Days);

    public bool IsRunningAt(DateTimeOffset time) => time >= Start && time <= End;
}

/// <summary>When the first season began. All others follow it.</summary>
sealed class ArenaCalendar
{
    /// <summary>In milliseconds; 0 until somebody comes to the arena.</summary>
    long firstStart;

    /// <summary>Begins the first season as if it had been running since yesterday, so that there is a ranking to look at.</summary>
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
