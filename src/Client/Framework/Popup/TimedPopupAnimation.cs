namespace DeepUI;

/// <summary>Transitions with a fixed duration. They use real time, so they also work while the game is paused.</summary>
public abstract class TimedPopupAnimation(BasePopup popup) : IPopupTimedAnimation
{
    Action<BasePopup>? pendingCallback;
    float endTime;

    protected BasePopup Popup { get; } = popup;

    public abstract void Open(Action<BasePopup> callback);

    public abstract void Show(Action<BasePopup> callback);

    public abstract void Hide(Action<BasePopup> callback);

    public abstract void Close(Action<BasePopup> callback);

    public virtual void Reset() => pendingCallback = null;

    public virtual void RePlay() { }

    public void Update(float deltaTime)
    {
        if (pendingCallback is { } callback && Clock.RealTime >= endTime) Finish(callback);
    }

    protected void FinishAfter(float seconds, Action<BasePopup> callback)
    {
        endTime = Clock.RealTime + seconds;
        pendingCallback = callback;
    }

    /// <summary>Calls back immediately and drops any transition that is still running.</summary>
    protected void Finish(Action<BasePopup> callback)
    {
        pendingCallback = null;
        callback(Popup);
    }
}
