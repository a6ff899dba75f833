namespace UI;

/// <summary>Phase of the arena's season, according to the server's clock.</summary>
static class ArenaClock
{
    public enum Phase { Running, Waiting, Closed }

    const long SecondsPerDay = TimeSpan.SecondsPerDay;

    static long Now => GameTime.Time / 1000;
    static long End => ArenaGameData.I.SeasonEndTime;
    static long NextSeason => End + (long)MetaConfig.Arena_Season_Waiting_Period;

    public static Phase Current => Now <= End ? Phase.Running
        : Now <= NextSeason ? Phase.Waiting
        : Phase.Closed;

    /// <summary>Text key of the reason why no fights are possible; null during a season.</summary>
    public static string? ReasonNotToFight => Current == Phase.Running ? null : "Arena_Season_Finish_Desc";

    public static string UntilEnd => LocalizationMgr.Format("Arena_Season_Countdown", Format(End - Now));
    public static string UntilNextSeason => Format(NextSeason - Now);

    /// <summary>Text with the time until the free fights are reset, at midnight UTC.</summary>
    public static string UntilFreeFights =>
        LocalizationMgr.Format("Arena_Challenge_Times_Desc", Format(SecondsPerDay - Now % SecondsPerDay));

    static string Format(long seconds) => UIHelper.GetFormatTime(seconds * 1000);
}
