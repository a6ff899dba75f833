namespace Skeln;

/// <summary>A press on a listener with handlers for long presses. Uses game time.</summary>
sealed class LongPress(EventTriggerListener listener, PointerData data)
{
    readonly float startedAt = Clock.Time;
    LongPressEventState state = LongPressEventState.Ready;

    enum LongPressEventState { Invalid, Ready, InProgress, Interupt, End }

    /// <summary>Whether the press has already become a long one, and therefore isn't a click.</summary>
    public bool HasBegun { get; private set; }

    /// <summary>From 0 at the start of the long press to 1 at its end.</summary>
    public float Progress { get; private set; }

    /// <summary>Ends the press. If it was a long one, the listener is notified in the next step.</summary>
    public void Release() => state = state switch
    {
        LongPressEventState.InProgress => listener.IsAutoEndLongPress ? LongPressEventState.Interupt : LongPressEventState.End,
        LongPressEventState.Ready => LongPressEventState.Invalid,
        _ => state,
    };

    public void Cancel() => state = LongPressEventState.Invalid;

    public void Step()
    {
        float held = Clock.Time - startedAt;
        switch (state)
        {
            case LongPressEventState.Ready when held >= listener.LongPressBeginTime && Refusal.IsBlocked(listener.SceneObject):
                state = LongPressEventState.Invalid; // The release counts as a click, which shows the reason.
                break;
            case LongPressEventState.Ready when held >= listener.LongPressBeginTime:
                HasBegun = true;
                Enter(LongPressEventState.InProgress, listener.onLongPressBegin);
                break;
            case LongPressEventState.InProgress when listener.IsAutoEndLongPress && held >= listener.LongPressEndTime:
                state = LongPressEventState.End;
                break;
            case LongPressEventState.InProgress when listener.IsAutoEndLongPress:
                Progress = (held - listener.LongPressBeginTime) / (listener.LongPressEndTime - listener.LongPressBeginTime);
                listener.TriggerEvent(listener.onLongPressInProgress, data);
                break;
            case LongPressEventState.Interupt:
                Enter(LongPressEventState.Invalid, listener.onLongPressInterupt);
                break;
            case LongPressEventState.End:
                Progress = 1;
                Enter(LongPressEventState.Invalid, listener.onLongPressEnd);
                break;
        }
    }

    void Enter(LongPressEventState next, UIEvent? handlers)
    {
        state = next;
        listener.TriggerEvent(handlers, data);
    }
}
