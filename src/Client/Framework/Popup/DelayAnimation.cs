namespace DeepUI.TestCase;

/// <summary>
/// A transition that only waits, for testing popups without clips. If the delay is 0, hiding and closing finish immediately.
/// </summary>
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
