namespace GameEngine;

/// <summary>The engine's frame clock and its timed events. It runs on real time, also while the game is paused.</summary>
public sealed class Timer
{
    readonly List<TimerEvent> mTimerEvents = [];
    TimerEvent? mCurrentEvent;
    float mStart, mTimeLastFrame, mTimeSinceLastFrame, mScale;
    bool mIsPause;

    public Timer() => reset();

    public void reset()
    {
        mStart = Clock.RealTime;
        mTimeLastFrame = mTimeSinceLastFrame = 0;
        mCurrentEvent = null;
        mIsPause = false;
        mScale = 1;
    }

    public void destroy() => mTimerEvents.Clear();

    public float getSeconds() => Clock.RealTime - mStart;
    public ulong getMilliseconds() => (ulong)(getSeconds() * 1000d);
    public float getTimeSinceLastFrame() => mTimeSinceLastFrame;
    public TimerEvent? getCurrentEvent() => mCurrentEvent;
    public bool isPaused() => mIsPause;
    public void setPaused(bool paused) => mIsPause = paused;
    public float getScale() => mScale;
    public void setScale(float scale) => mScale = scale;

    /// <summary>What is due at once is called before this returns, and gives no event.</summary>
    public TimerEvent? addTimerEvent(TimerEventType type, float second, float span, TimerEvent.onEventFunc? func, object? data = null)
    {
        if (type == TimerEventType.TEVE_NONE || type == TimerEventType.TEVE_ONCE && second == 0)
        {
            func?.Invoke(0, data, isPass: false);
            return null;
        }

        var eve = new TimerEvent(type, getSeconds() * mScale, second, span, func, data);
        mTimerEvents.Add(eve);
        return eve;
    }

    /// <summary>Safe inside a callback: the event only leaves the list in the next walk.</summary>
    public void removeTimerEvent(TimerEvent? eve) => eve?.destroy();

    /// <summary>Runs the events, newest first; one that a callback adds first runs in the next frame. False while paused.</summary>
    public bool update()
    {
        float now = getSeconds();
        mTimeSinceLastFrame = now - mTimeLastFrame;
        mTimeLastFrame = now;
        if (mIsPause) return false;

        for (int i = mTimerEvents.Count - 1; i >= 0; i--)
        {
            var eve = mCurrentEvent = mTimerEvents[i];
            eve.update(now * mScale);
            if (eve.isDestroy() || eve.isNeedUnload()) mTimerEvents.RemoveAt(i);
        }

        mCurrentEvent = null;
        return true;
    }
}
