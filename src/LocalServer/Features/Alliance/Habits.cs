namespace LocalServer;

/// <summary>When neighbours are in the game. Like all about them it follows from the clock.</summary>
static class Habits
{
    const int VisitsADay = 3;

    /// <summary>In minutes.</summary>
    const double ShortestVisit = 15, LongestVisit = 90;

    /// <summary>The share of days on which somebody doesn't come.</summary>
    const double DaysOff = .2;

    /// <summary>Whether the neighbour is there, and if not, when he left.</summary>
    public static (bool IsOnline, DateTimeOffset LastSeen) PresenceOf(Neighbour neighbour, DateTimeOffset now)
    {
        var today = new DateTimeOffset(now.UtcDateTime.Date, TimeSpan.Zero);
        for (int daysAgo = 0; daysAgo < 7; daysAgo++)
        {
            var left = DateTimeOffset.MinValue;
            foreach (var (from, until) in VisitsOn(neighbour, today.AddDays(-daysAgo)))
            {
                if (from <= now && now < until) return (true, now);
                if (until <= now && until > left) left = until;
            }

            if (left != DateTimeOffset.MinValue) return (false, left);
        }

        return (false, today.AddDays(-7));
    }

    static IEnumerable<(DateTimeOffset From, DateTimeOffset Until)> VisitsOn(Neighbour neighbour, DateTimeOffset day)
    {
        long date = day.ToUnixTimeSeconds() / TimeSpan.SecondsPerDay;
        if (neighbour.Dice("day off", date) < DaysOff) yield break;

        for (int visit = 0; visit < VisitsADay; visit++)
        {
            // Everybody has hours of his own, and comes up to an hour later than usual.
            long occasion = date * VisitsADay + visit;
            double usualHour = 24.0 / VisitsADay * visit + 7 * neighbour.Dice("hour", visit);
            var from = day.AddHours((usualHour + neighbour.Dice("late", occasion)) % 24);

            double minutes = ShortestVisit + (LongestVisit - ShortestVisit) * neighbour.Dice("visit", occasion);
            yield return (from, from.AddMinutes(minutes));
        }
    }
}
