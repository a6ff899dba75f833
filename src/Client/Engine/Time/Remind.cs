namespace GameEngine;

public enum TimeCycleType { TC_None, TC_Day, TC_Week, TC_Month, TC_Year }

/// <summary>Calls back when the schedule is within a minute of a time point: once, daily, or on chosen days.</summary>
public sealed class Remind : AllocatedObject
{
    public delegate void onRemindFunc(Remind remind);

    List<long> mTimePoints = [];
    List<ushort> mTimeDays = [];
    TimeCycleType mRepeatType;
    onRemindFunc? mFunc;
    object? mData;
    bool mIsEnable = true;

    /// <summary>Local dates and times, in ticks.</summary>
    public List<long> getTimePointList() => mTimePoints;
    public void setTimePointList(List<long> list) => mTimePoints = list;
    public void addTimePoint(long ticks) => mTimePoints.Add(ticks);

    /// <summary>Days of the week (0 is Sunday) or of the month, as the repeat type says.</summary>
    public List<ushort> getTimeDayList() => mTimeDays;
    public void setTimeDayList(List<ushort> list) => mTimeDays = list;
    public void addTimeDay(ushort day) => mTimeDays.Add(day);

    public TimeCycleType getRepeatType() => mRepeatType;

    /// <summary>Empties the list of days.</summary>
    public void setRepeatType(TimeCycleType type)
    {
        mRepeatType = type;
        mTimeDays.Clear();
    }

    public object? getData() => mData;
    public void setData(object? data) => mData = data;
    public void setRemindFunc(onRemindFunc? func) => mFunc = func;
    public bool isEnable() => mIsEnable;
    public void setEnabled(bool enabled) => mIsEnable = enabled;

    public void update()
    {
        if (!mIsEnable || mFunc == null) return;

        var now = Schedule.getSingletonPtr().getTime();
        for (int i = 0; i < mTimePoints.Count; i++)
        {
            if (!isDue(now, now - new DateTime(mTimePoints[i]))) continue;

            mFunc(this);
            if (mRepeatType == TimeCycleType.TC_None) mIsDestroy = true;
        }
    }

    public override void destroy()
    {
        mTimePoints.Clear();
        mTimeDays.Clear();
        base.destroy();
    }

    bool isDue(DateTime now, TimeSpan since) => since is { Hours: 0, Minutes: 0 } && mRepeatType switch
    {
        TimeCycleType.TC_None => since.Days == 0,
        TimeCycleType.TC_Day => true,
        TimeCycleType.TC_Week => mTimeDays.Contains((ushort)now.DayOfWeek),
        TimeCycleType.TC_Month => mTimeDays.Contains((ushort)now.Day),
        _ => false,
    };
}
