namespace UI;

/// <summary>Blocks the screen while an answer is awaited, for five seconds at most.</summary>
[Popup("Reconnect/Waiting")]
public sealed class UIWaiting : BasePopup
{
    const float Patience = 5;

    NTimer.Timer? timer;

    protected override void OnOpenStart() => Wait();

    // One that comes back from under another popup must end by itself too.
    protected override void OnShowStart() => Wait();

    protected override void OnHideStart() => NTimer.SafeDestroy(ref timer);

    protected override void OnCloseStart() => NTimer.SafeDestroy(ref timer);

    void Wait()
    {
        NTimer.SafeDestroy(ref timer);
        timer = NTimer.CountDownNoPool(Patience, () => Close());
    }
}
