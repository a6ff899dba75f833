namespace LocalServer;

/// <summary>A calendar day, week or month, after which something is reset. Weeks begin on Mondays.</summary>
/// <param name="Kind">One of the constants below. The tables of shelves and chests use the same numbers.</param>
/// <param name="End">In milliseconds.</param>
sealed record Period(int Kind, long Number, long End)
{
    public const int DayKind = 1, WeekKind = 2, MonthKind = 3;

    const int DaysPerWeek = 7;

    /// <summary>A day number as in <see cref="Player.Day"/>.</summary>
    const int FirstMonday = 4;

    public static Period Daily(Player player) => new(DayKind, player.Day, StartOf(player.Day + 1));

    public static Period Weekly(Player player)
    {
        long week = (player.Day - FirstMonday) / DaysPerWeek;
        return new(WeekKind, week, StartOf((week + 1) * DaysPerWeek + FirstMonday));
    }

    public static Period Monthly(Player player)
    {
        var today = DateTimeOffset.UnixEpoch.AddDays(player.Day);
        long month = 12 * today.Year + today.Month;
        var firstDay = today.AddDays(1 - today.Day);
        return new(MonthKind, month, firstDay.AddMonths(1).ToUnixTimeMilliseconds());
    }

    static long StartOf(long day) => day * TimeSpan.MillisecondsPerDay;
}
