namespace Skeln;

// The examples are in English; the units come from the current language.
public static partial class SCommon
{
    const string DayKey = "MENU_unit_time_day";
    const string HourKey = "MENU_time_hour";
    const string MinuteKey = "MENU_time_minute";
    const string SecondKey = "MENU_time_second";

    /// <summary>1:02:05, without whole days.</summary>
    public static string Seconds2HMS(long seconds)
    {
        var (_, h, m, s) = TimeParts.Of(seconds);
        return $"{h}:{m:00}:{s:00}";
    }

    /// <summary>The two largest units that aren't zero, such as 01d05h. Returns "" for zero.</summary>
    public static string FormatTimeString(float time)
    {
        var (d, h, m, s) = TimeParts.Of((long)time);
        (int Count, string Key)[] parts = [(d, DayKey), (h, HourKey), (m, MinuteKey), (s, SecondKey)];
        var shown = parts.Where(part => part.Count > 0).Take(2);
        return string.Concat(shown.Select(part => $"{part.Count:00}{LocalizationMgr.Get(part.Key)}"));
    }

    /// <summary>2d 5h 3m, or 5h 3m 9s for less than a day.</summary>
    public static string Seconds2DHM(long seconds)
    {
        var (d, h, m, s) = TimeParts.Of(seconds);
        string middle = $"{FormatUnit(h, "MENU_unit_time_hour")} {FormatUnit(m, "MENU_unit_time_minute")}";
        return d < 1 ? $"{middle} {FormatUnit(s, "MENU_unit_time_second")}" : $"{FormatUnit(d, DayKey)} {middle}";
    }

    /// <summary>2d 5h 3m 9s. Days are omitted if there are none.</summary>
    public static string Seconds2DHMS(long seconds)
    {
        var (d, h, m, s) = TimeParts.Of(seconds);
        string rest = $"{FormatUnit(h, HourKey)} {FormatUnit(m, MinuteKey)} {FormatUnit(s, SecondKey)}";
        return d < 1 ? rest : $"{FormatUnit(d, DayKey)} {rest}";
    }

    /// <summary>2d5h3m. Days are omitted if there are none.</summary>
    public static string Seconds2DHMFull(long seconds)
    {
        var (_, h, m, _) = TimeParts.Of(seconds);
        return Seconds2D(seconds) + FormatUnit(h, HourKey) + FormatUnit(m, MinuteKey);
    }

    public static bool IsSkinSecondsLessDay(long seconds) => TimeParts.Of(seconds).Days < 1;

    /// <summary>Remaining time of a skin: the number of days, including the current one, or 5h 3m 9s on the last day.</summary>
    public static string SkinSeconds2DHMS(long seconds) =>
        IsSkinSecondsLessDay(seconds) ? Seconds2DHMS(seconds) : $"{FormatUnit(TimeParts.Of(seconds).Days + 1, DayKey)} ";

    /// <summary>2d, or "" for less than a day.</summary>
    public static string Seconds2D(long seconds)
    {
        int days = TimeParts.Of(seconds).Days;
        return days < 1 ? "" : FormatUnit(days, DayKey);
    }

    /// <summary>Only the largest unit, and at least 1s.</summary>
    public static string Seconds2Text(long seconds)
    {
        var (d, h, m, s) = TimeParts.Of(seconds);
        if (d > 0) return FormatUnit(d, DayKey);
        if (h > 0) return FormatUnit(h, HourKey);
        if (m > 0) return FormatUnit(m, MinuteKey);
        return FormatUnit(Math.Max(1, s), SecondKey);
    }

    static string FormatUnit(int count, string unitKey) => $"{count}{LocalizationMgr.Get(unitKey)}";
}
