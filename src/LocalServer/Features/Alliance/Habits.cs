namespace LocalServer;

/// <summary>When neighbours are usually online. This is derived from the time.</summary>
static class Habits
{
    const int VisitsPerDay = 3;

    /// <summary>In minutes.</summary>
    const double MinVisit = 15, MaxVisit = 90;

    /// <summary>Probability that a neighbour takes a day off.</summary>
    const double AbsenceChance = .2;

    /// <summary>Returns whether the neighbour is online and, if not, when they left, at most about a week ago.</summary>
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
        if (neighbour.Dice("day off", date) < AbsenceChance) yield break;

        for (int visit = 0; visit < VisitsPerDay; visit++)
        {
            // Every neighbour has their own usual hours, and comes online up to an hour after these begin.
            long occasion = date * VisitsPerDay + visit;
            double usualHour = 24.0 / VisitsPerDay * visit + 7 * neighbour.Dice("hour", visit);
            var from = day.AddHours((usualHour + neighbour.Dice("late", occasion)) % 24);

            double minutes = MinVisit + (MaxVisit - MinVisit) * neighbour.Dice("visit", occasion);
            yield return (from, from.AddMinutes(minutes));
        }
    }
}
