namespace UI;

/// <summary>Where the arena's season stands, by the server's clock.</summary>
static class ArenaClock
{
    public enum Phase { Running, Waiting, Closed }

    const long SecondsOfDay = TimeSpan.SecondsPerDay;

    static long Now => GameTime.Time / 1000;
    static long End => ArenaGameData.I.SeasonEndTime;
    static long NextSeason => End + (long)MetaConfig.Arena_Season_Waiting_Period;

    public static Phase Current => Now <= End ? Phase.Running
        : Now <= NextSeason ? Phase.Waiting
        : Phase.Closed;

    /// <summary>The key of the reason why nobody can fight now; null during a season.</summary>
    public static string? ReasonAgainstFighting => Current == Phase.Running ? null : "Arena_Season_Finish_Desc";

    public static string UntilEnd => LocalizationMgr.Format("Arena_Season_Countdown", Format(End - Now));
    public static string UntilNextSeason => Format(NextSeason - Now);

    /// <summary>The free fights come back at midnight, UTC.</summary>
    public static string UntilFreeFights => LocalizationMgr.Format("Arena_Challenge_Times_Desc", Format(SecondsOfDay - Now % SecondsOfDay));

    static string Format(long seconds) => UIHelper.GetFormatTime(seconds * 1000);
}
