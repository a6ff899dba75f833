namespace Logic;

/// <summary>An event in the seven-day calendar.</summary>
public sealed class CalendarActData
{
    const int DaysShown = 7;

    readonly ActvClientInfo? info;

    public CalendarActData(Actv actv)
    {
        cfgId = actv.cfgID;
        start = actv.startTs;
        end = actv.closeTs;
        info = actv.clientInfo;

        int first = DayOf(start);
        int last = DayOf(end);
        int today = DayOf(GameTime.Time);
        startTime = Math.Max(0, first - today);
        duration = Math.Min(last, today + DaysShown) - Math.Max(first, today);
    }

    public int cfgId { get; }

    /// <summary>In milliseconds.</summary>
    public long start { get; }
    public long end { get; }

    /// <summary>Days from today until it begins; 0 if it begins today or earlier.</summary>
    public int startTime { get; }

    /// <summary>How many of the seven days it covers; 0 or less for none.</summary>
    public int duration { get; }

    public int iconDisplayer => info?.titleIcon ?? 0;

    /// <summary>The colour of its bar.</summary>
    public int quality => info?.calendarColor ?? 0;

    /// <summary>Localization keys.</summary>
    public string desc => info?.lcBannerTitle ?? "";
    public string contentDesc => info?.lcBannerDesc ?? "";

    public List<TypIDVal> rewards => info?.DisplayReward ?? [];

    /// <summary>Whether the event has a red dot. It disappears once the player has read about the event, until its next run.</summary>
    public bool isRed => GamePlayerPrefs.GetBool(clientKey, defaultValue: true);

    string clientKey => $"{cfgId}_{start}";

    public void MarkRead() => GamePlayerPrefs.Set(clientKey, false);

    static int DayOf(long time) => UIHelper.GetDaysOffsetTime(time);
}
