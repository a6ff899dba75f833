namespace UI;

/// <summary>Blocks input while the client waits for an answer. Closes by itself after five seconds of real time.</summary>
[Popup("Reconnect/Waiting")]
public sealed class UIWaiting : BasePopup
{
    const float TimeoutSeconds = 5;

    Tween? timer;

    protected override void OnOpenStart() => Wait();

    // Restart the timeout when the popup is shown again after another one has covered it.
    protected override void OnShowStart() => Wait();

    protected override void OnHideStart() => timer?.Kill();

    protected override void OnCloseStart() => timer?.Kill();

    void Wait()
    {
        timer?.Kill();
        timer = Tween.Pause(TimeoutSeconds).Unscaled().OnEnd(() => Close());
    }
}
