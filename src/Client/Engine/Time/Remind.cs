namespace GameEngine;

public enum TimeCycleType { TC_None, TC_Day, TC_Week, TC_Month, TC_Year }

/// <summary>Calls back when the schedule is within a minute of a given time: once, daily, or on selected days.</summary>
public sealed class Remind : AllocatedObject
{
    public delegate void onRemindFunc(Remind remind);

    List<long> timePoints = [];
    List<ushort> timeDays = [];
    TimeCycleType repeatType;
    onRemindFunc? func;
    object? data;
    bool enable = true;

    /// <summary>Local dates and times, in ticks.</summary>
    public List<long> getTimePointList() => timePoints;
    public void setTimePointList(List<long> list) => timePoints = list;
    public void addTimePoint(long ticks) => timePoints.Add(ticks);

    /// <summary>Days of the week (0 is Sunday) or of the month, depending on the repeat type.</summary>
    public List<ushort> getTimeDayList() => timeDays;
    public void setTimeDayList(List<ushort> list) => timeDays = list;
    public void addTimeDay(ushort day) => timeDays.Add(day);

    public TimeCycleType getRepeatType() => repeatType;

    /// <summary>Also empties the list of days.</summary>
    public void setRepeatType(TimeCycleType type)
    {
        repeatType = type;
        timeDays.Clear();
    }

    public object? getData() => data;
    public void setData(object? data) => this.data = data;
    public void setRemindFunc(onRemindFunc? func) => this.func = func;
    public bool isEnable() => enable;
    public void setEnabled(bool enabled) => enable = enabled;

    public void update()
    {
        if (!enable || func == null) return;

        var now = Schedule.getSingletonPtr().getTime();
        for (int i = 0; i < timePoints.Count; i++)
        {
            if (!isDue(now, now - new DateTime(timePoints[i]))) continue;

            func(this);
            if (repeatType == TimeCycleType.TC_None) mIsDestroy = true;
        }
    }

    public override void destroy()
    {
        timePoints.Clear();
        timeDays.Clear();
        base.destroy();
    }

    bool isDue(DateTime now, TimeSpan since)
    {
        bool isRightMinute = since is { Hours: 0, Minutes: 0 };
        return isRightMinute && repeatType switch
        {
            TimeCycleType.TC_None => since.Days == 0,
            TimeCycleType.TC_Day => true,
            TimeCycleType.TC_Week => timeDays.Contains((ushort)now.DayOfWeek),
            TimeCycleType.TC_Month => timeDays.Contains((ushort)now.Day),
            _ => false,
        };
    }
}
