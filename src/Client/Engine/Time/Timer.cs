namespace GameEngine;

/// <summary>The engine's frame clock and its timed events. It runs on real time.</summary>
public sealed class Timer
{
    readonly List<TimerEvent> timerEvents = [];
    TimerEvent? currentEvent;
    float start;
    float timeLastFrame;
    float timeSinceLastFrame;
    float scale;
    bool isPause;

    public Timer() => reset();

    public void reset()
    {
        start = Clock.RealTime;
        timeLastFrame = 0;
        timeSinceLastFrame = 0;
        currentEvent = null;
        isPause = false;
        scale = 1;
    }

    public void destroy() => timerEvents.Clear();

    public float getSeconds() => Clock.RealTime - start;
    public ulong getMilliseconds() => (ulong)(getSeconds() * 1000d);
    public float getTimeSinceLastFrame() => timeSinceLastFrame;
    public TimerEvent? getCurrentEvent() => currentEvent;
    public bool isPaused() => isPause;
    public void setPaused(bool paused) => isPause = paused;
    public float getScale() => scale;
    public void setScale(float scale) => this.scale = scale;

    /// <summary>Returns the new event; null if the callback has already been run.</summary>
    public TimerEvent? addTimerEvent(TimerEventType type, float second, float span, TimerEvent.onEventFunc? func, object? data = null)
    {
        bool isDue = type == TimerEventType.TEVE_NONE || type == TimerEventType.TEVE_ONCE && second == 0;
        if (isDue)
        {
            func?.Invoke(0, data, isPass: false);
            return null;
        }

        var eve = new TimerEvent(type, getSeconds() * scale, second, span, func, data);
        timerEvents.Add(eve);
        return eve;
    }

    /// <summary>Safe to call in a callback, since the event stays on the list until it is updated.</summary>
    public void removeTimerEvent(TimerEvent? eve) => eve?.destroy();

    /// <summary>
    /// Runs the events, newest first. Events added by a callback first run in the next frame. Returns false while paused.
    /// </summary>
    public bool update()
    {
        float now = getSeconds();
        timeSinceLastFrame = now - timeLastFrame;
        timeLastFrame = now;
        if (isPause) return false;

        for (int i = timerEvents.Count - 1; i >= 0; i--)
        {
            var eve = timerEvents[i];
            currentEvent = eve;
            eve.update(now * scale);
            if (eve.isDestroy() || eve.isNeedUnload()) timerEvents.RemoveAt(i);
        }

        currentEvent = null;
        return true;
    }
}
