namespace DeepUI.TestCase;

/// <summary>A transition that only takes time, for trying a popup without clips. A hiding or closing of no length ends at once.</summary>
public sealed class DelayAnimation(BasePopup popup, float openDelay, float showDelay, float hideDelay, float closeDelay)
    : IPopupTimedAnimation
{
    Action<BasePopup>? action;
    float tickTime;

    public void Open(Action<BasePopup> callback) => Begin(callback, openDelay);

    public void Show(Action<BasePopup> callback) => Begin(callback, showDelay);

    public void Hide(Action<BasePopup> callback) => Leave(callback, hideDelay);

    public void Close(Action<BasePopup> callback) => Leave(callback, closeDelay);

    public void Reset() => action = null;

    /// <summary>There is nothing to play again.</summary>
    public void RePlay() { }

    public void Update(float deltaTime)
    {
        if (action is not { } due || tickTime >= Clock.RealTime) return;

        action = null;
        due(popup);
    }

    void Begin(Action<BasePopup> callback, float delay)
    {
        action = callback;
        tickTime = Clock.RealTime + delay;
    }

    void Leave(Action<BasePopup> callback, float delay)
    {
        if (delay > 0)
            Begin(callback, delay);
        else
            callback(popup);
    }
}
