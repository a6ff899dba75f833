namespace GameEngine;

/// <summary>The engine's local date and time, moved on by frame time; it checks its reminders once a minute.</summary>
public sealed class Schedule : Singleton<Schedule>, IFrame
{
    const float CheckInterval = 60;

    readonly List<Remind> mReminds = [];
    DateTime mDateTime = Clock.UtcNow.ToLocalTime();
    float mTimeElapsed;

    public DateTime getTime() => mDateTime;

    /// <summary>The reminders are checked in the next frame.</summary>
    public void setTime(DateTime time)
    {
        mDateTime = time;
        mTimeElapsed = CheckInterval;
    }

    public Remind createRemind(TimeCycleType type, Remind.onRemindFunc? func, object? data = null)
    {
        var remind = new Remind();
        remind.setRepeatType(type);
        remind.setRemindFunc(func);
        remind.setData(data);
        mReminds.Add(remind);
        return remind;
    }

    public void destroyRemind(Remind remind)
    {
        remind.destroy();
        mReminds.Remove(remind);
    }

    public bool frameStarted(FrameEvent evt)
    {
        mDateTime = mDateTime.AddSeconds(evt.timeSinceLastFrame);
        mTimeElapsed += evt.timeSinceLastFrame;
        if (mTimeElapsed < CheckInterval) return true;

        mTimeElapsed = 0;
        foreach (var remind in Enumerable.Reverse(mReminds))
        {
            remind.update();
            if (remind.isDestroy()) destroyRemind(remind);
        }

        return true;
    }

    public override void destroy()
    {
        foreach (var remind in mReminds) remind.destroy();
        mReminds.Clear();
        base.destroy();
    }
}
