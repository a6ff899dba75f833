namespace Logic;

/// <summary>The events of the coming seven days.</summary>
public sealed class ActivityCalendarModule : ActivityModule
{
    /// <summary>Made anew at each reading, since days pass.</summary>
    public List<CalendarActData> calendarData =>
        [.. Data.calendarDatas.Select(actv => new CalendarActData(actv)).Where(row => row.duration > 0)];
}
