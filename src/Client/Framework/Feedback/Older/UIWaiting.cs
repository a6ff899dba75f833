namespace UI;

/// <summary>Blocks the screen while an answer is awaited, for five seconds at most, even in a paused game.</summary>
[Popup("Reconnect/Waiting")]
public sealed class UIWaiting : BasePopup
{
    const float Patience = 5;

    Tween? timer;

    protected override void OnOpenStart() => Wait();

    // A wait that comes back from under another popup must end by itself too.
    protected override void OnShowStart() => Wait();

    protected override void OnHideStart() => timer?.Kill();

    protected override void OnCloseStart() => timer?.Kill();

    void Wait()
    {
        timer?.Kill();
        timer = Tween.Pause(Patience).Unscaled().OnEnd(() => Close());
    }
}
