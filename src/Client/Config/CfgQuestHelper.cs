namespace Cfg.Helper;

/// <summary>Formats durations.</summary>
public static class CfgQuestHelper
{
    /// <summary>A duration in milliseconds as its largest <paramref name="precision"/> units that aren't 0, such as "01h02m".</summary>
    public static string GetTimeString(int time, int precision)
    {
        if (time < 1) return "0";

        var span = TimeSpan.FromMilliseconds(time);
        (int Count, string Key)[] units =
        [
            (span.Days, "LC_MENU_unit_time_day"),
            (span.Hours, "LC_MENU_time_hour"),
            (span.Minutes, "LC_MENU_time_minute"),
            (span.Seconds, "LC_MENU_time_second"),
        ];
        var shown = units.Where(unit => unit.Count > 0).Take(precision);
        return string.Concat(shown.Select(unit => $"{unit.Count:00}{LocalizationMgr.Get(unit.Key)}"));
    }
}
