namespace Public;

// Durations and timestamps are in milliseconds. Dates are in UTC unless stated otherwise.
public static partial class UIHelper
{
    /// <summary>Seconds are rounded up, so that a countdown shows 0 only when it is over.</summary>
    public static void ConvertTimestamp2DHMS(long timestamp, out int day, out int hour, out int min, out int second) =>
        (day, hour, min, second) = TimeParts.Of((long)Math.Ceiling(timestamp / 1000.0));

    /// <inheritdoc cref="ConvertTimestamp2DHMS"/>
    public static void GetFormatTime(long timestamp, out int day, out int hour, out int min, out int second) =>
        ConvertTimestamp2DHMS(timestamp, out day, out hour, out min, out second);

    /// <summary>The standard countdown format, "2D:05:07:09". Units that are switched off are added to the next smaller one.</summary>
    /// <param name="useHour">Ignored if days are used.</param>
    public static string GetFormatTime(long timestamp, bool useDay = true, bool useHour = true)
    {
        ConvertTimestamp2DHMS(Math.Max(timestamp, 0), out int day, out int hour, out int min, out int second);
        if (useDay)
        {
            string clock = new TimeParts(0, hour, min, second).Clock;
            return day < 1 ? clock : LocalizationMgr.Format("Common_time_days", day, clock);
        }

        hour += 24 * day;
        return useHour
            ? LocalizationMgr.Format("Common_time_show_2", $"{hour:00}", $"{min:00}", $"{second:00}")
            : LocalizationMgr.Format("Common_time_show_3", $"{60 * hour + min:00}", $"{second:00}");
    }

    /// <summary>
    /// Writes a waiting time in words: "10 minutes". Rounded up, or a player who returns after that time would be too early.
    /// </summary>
    public static string FormatWaitingTime(long milliseconds)
    {
        var left = TimeSpan.FromMilliseconds(milliseconds);
        var (key, count) = left switch
        {
            { TotalDays: >= 2 } => ("Time_in_days", left.TotalDays),
            { TotalHours: >= 2 } => ("Time_in_hours", left.TotalHours),
            { TotalMinutes: >= 2 } => ("Time_in_minutes", left.TotalMinutes),
            { TotalSeconds: >= 10 } => ("Time_in_seconds", left.TotalSeconds),
            _ => ("Time_in_a_moment", 0),
        };
        return LocalizationMgr.Format(key, Math.Ceiling(count));
    }

    /// <summary>Full days or, below one day, full hours.</summary>
    public static string GetFormatTimeDayHour(long timeStamp)
    {
        ConvertTimestamp2DHMS(timeStamp, out int day, out int hour, out _, out _);
        return day < 1 ? $"{hour:00}{LocalizationMgr.Get("MENU_time_hour")}" : $"{day:00}{LocalizationMgr.Get("MENU_unit_time_day")}";
    }

    /// <summary>"2h ago"; less than a minute is "just now".</summary>
    public static string FormatTimeAgo(long time)
    {
        const long minute = 60_000, hour = 60 * minute, day = 24 * hour;
        long age = GameTime.Time - time;
        return age switch
        {
            < minute => LocalizationMgr.Get("Arena_Battle_Record_Timestamp_Just"),
            < hour => LocalizationMgr.Format("Arena_Battle_Record_Timestamp_Minute", age / minute),
            < day => LocalizationMgr.Format("Arena_Battle_Record_Timestamp_Hour", age / hour),
            _ => LocalizationMgr.Format("Arena_Battle_Record_Timestamp_Day", age / day),
        };
    }

    public static DateTime GetUtcDateTime(long milliseconds) => DateTime.UnixEpoch.AddMilliseconds(milliseconds);

    public static int GetDaysOffsetTime(long time) => TimeSpan.FromMilliseconds(time).Days;

    /// <summary>Rounded to the nearest day.</summary>
    public static long GetDaysFromUTC(DateTime date) => (long)Math.Round((date - DateTime.UnixEpoch).TotalDays);

    /// <summary>A date between "3/9" and "2025/3/9/08:05:00"; each part needs the one before it.</summary>
    public static string GetDaysTime(long time, bool needYear = false, bool needHour = false, bool needSec = false)
    {
        var date = GetUtcDateTime(time);
        string day = $"{date.Month}/{date.Day}";
        if (!needYear) return day;
        if (!needHour) return $"{date.Year}/{day}";

        string seconds = needSec ? $":{date.Second:00}" : "";
        return $"{date.Year}/{day}/{date.Hour:00}:{date.Minute:00}{seconds}";
    }

    public static string GetWeekDay(long time)
    {
        var day = GetUtcDateTime(time).DayOfWeek;
        int number = day == DayOfWeek.Sunday ? 7 : (int)day;
        return LocalizationMgr.Get($"Calendar_date_0{number}");
    }

    public static string GetDateTime(long time) => DayOf(GetUtcDateTime(time));

    /// <summary>Day, hour and minute in the device's time zone.</summary>
    public static string GetLocalDateTime(long time)
    {
        var local = GetUtcDateTime(time).ToLocalTime();
        return $"{DayOf(local)} {local:HH:mm}";
    }

    static string DayOf(DateTime date) => LocalizationMgr.Format("LC_MENU_time_date_format", date.Year, date.Month, date.Day);
}
