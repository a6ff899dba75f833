namespace Logic;

/// <summary>The events of the coming seven days.</summary>
public sealed class ActivityCalendarModule : ActivityModule
{
    /// <summary>Recalculated on every access, since it depends on the current day.</summary>
    public List<CalendarActData> calendarData =>
        [.. Data.calendarDatas.Select(actv => new CalendarActData(actv)).Where(row => row.duration > 0)];
}
