/*
 * Keeps a running date and time with which reminders compare their time points. Each frame
 * advances the clock and a counter; when the counter reaches 60 seconds, the reminders are updated
 * and those that marked themselves as destroyed are removed. createRemind only registers a
 * reminder, so the caller must add time points to the returned object before it can call back.
 */
namespace GameEngine;

/// <summary>The engine's local date and time, advanced by the frame time. Checks its reminders once a minute.</summary>
public sealed class Schedule : Singleton<Schedule>, IFrame
{
    const float CheckInterval = 60;

    readonly List<Remind> reminds = [];
    DateTime dateTime = Clock.UtcNow.ToLocalTime();
    float timeElapsed;

    public DateTime getTime() => dateTime;

    /// <summary>Also causes the reminders to be checked in the next frame.</summary>
    public void setTime(DateTime time)
    {
        dateTime = time;
        timeElapsed = CheckInterval;
    }

    public Remind createRemind(TimeCycleType type, Remind.onRemindFunc? func, object? data = null)
    {
        var remind = new Remind();
        remind.setRepeatType(type);
        remind.setRemindFunc(func);
        remind.setData(data);
        reminds.Add(remind);
        return remind;
    }

    public void destroyRemind(Remind remind)
    {
        remind.destroy();
        reminds.Remove(remind);
    }

    public bool frameStarted(FrameEvent evt)
    {
        dateTime = dateTime.AddSeconds(evt.timeSinceLastFrame);
        timeElapsed += evt.timeSinceLastFrame;
        if (timeElapsed < CheckInterval) return true;

        timeElapsed = 0;
        // Reverse iterates over a copy, so callbacks and destroyRemind can change the list during
        // the loop. A reminder added meanwhile waits for the next check.
        foreach (var remind in Enumerable.Reverse(reminds))
        {
            remind.update();
            if (remind.isDestroy()) destroyRemind(remind);
        }

        return true;
    }

    public override void destroy()
    {
        foreach (var remind in reminds) remind.destroy();
        reminds.Clear();
        base.destroy();
    }
}
