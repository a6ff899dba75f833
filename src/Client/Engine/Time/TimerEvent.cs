using static GameEngine.TimerEventType;

namespace GameEngine;

public enum TimerEventType
{
    /// <summary>Called immediately.</summary>
    TEVE_NONE,

    /// <summary>Called every frame, until the event is removed.</summary>
    TEVE_ALWAYS,

    /// <summary>Called once, after the time.</summary>
    TEVE_ONCE,

    /// <summary>Called every frame, or once per span, until the time is over, and then a last time with <c>isPass</c>.</summary>
    TEVE_UNTIL,

    /// <summary>
    /// Called every frame, or once per span, after the time is over, until the event is removed. With a span, the first call has
    /// <c>isPass</c>.
    /// </summary>
    TEVE_DELAY,
}

/// <summary>A callback that the <see cref="Timer"/> runs when it is due, either once or repeatedly.</summary>
/// <param name="src">Scaled time of the timer when the event was created, in seconds.</param>
/// <param name="dest">Scaled seconds from then until the event is due or, for <see cref="TimerEventType.TEVE_UNTIL"/>, ends.</param>
public sealed class TimerEvent(TimerEventType type, float src, float dest, float span, TimerEvent.onEventFunc? func, object? data)
    : AllocatedObject
{
    public delegate void onEventFunc(float timeElapsed, object? data, bool isPass);

    // Seconds that a repeating event may run early.
    const float Tolerance = .05f;

    float? last;
    float? lastPaused;
    float pausedTime;
    bool needUnload;
    bool pause;
    bool enabled = true;

    public TimerEventType getType() => type;
    public float getSource() => src;
    public void setSource(float source) => src = source;
    public float getDestination() => dest;
    public void setDestination(float destination) => dest = destination;
    public float getSpan() => span;
    public onEventFunc? getFunction() => func;
    public void setFunction(onEventFunc? function) => func = function;
    public object? getData() => data;
    public bool isEnabled() => enabled;
    public void setEnabled(bool enabled) => this.enabled = enabled;
    public bool isNeedUnload() => needUnload;
    public bool isPause() => pause;

    /// <summary>Time spent paused doesn't count.</summary>
    public void setPause(bool pause)
    {
        this.pause = pause;
        lastPaused = null;
    }

    public void update(float now)
    {
        if (!enabled || needUnload) return;

        if (pause)
        {
            pausedTime += now - (lastPaused ?? now);
            lastPaused = now;
            return;
        }

        float elapsed = now - pausedTime - src;
        switch (type)
        {
            case TEVE_ALWAYS:
                func?.Invoke(elapsed < 0 ? .001f : elapsed, data, isPass: false);
                break;
            case TEVE_ONCE when elapsed >= dest:
            case TEVE_UNTIL when elapsed > dest:
                // Mark the event first, so that a callback that throws isn't called again every frame.
                needUnload = true;
                func?.Invoke(elapsed, data, isPass: type == TEVE_UNTIL);
                break;
            case TEVE_UNTIL:
            case TEVE_DELAY when elapsed >= dest:
                repeat(elapsed);
                break;
        }
    }

    public override void destroy()
    {
        func = null;
        enabled = false;
        base.destroy();
    }

    void repeat(float elapsed)
    {
        if (span != 0 && elapsed - last < span - Tolerance) return;

        bool delayPassed = type == TEVE_DELAY && span != 0 && last == null;
        last = elapsed;
        func?.Invoke(elapsed, data, delayPassed);
    }
}
