namespace DeepUI.TestCase;

/// <summary>A transition that only takes time, for trying a popup without clips. A hiding or closing of no length ends at once.</summary>
public sealed class DelayAnimation(BasePopup popup, float openDelay, float showDelay, float hideDelay, float closeDelay)
    : TimedPopupAnimation(popup)
{
    public override void Open(Action<BasePopup> callback) => FinishAfter(openDelay, callback);

    public override void Show(Action<BasePopup> callback) => FinishAfter(showDelay, callback);

    public override void Hide(Action<BasePopup> callback) => Leave(callback, hideDelay);

    public override void Close(Action<BasePopup> callback) => Leave(callback, closeDelay);

    void Leave(Action<BasePopup> callback, float delay)
    {
        if (delay > 0)
            FinishAfter(delay, callback);
        else
            Finish(callback);
    }
}
