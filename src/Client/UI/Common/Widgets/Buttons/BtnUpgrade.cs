namespace UI;

public enum BtnColor { Green, Blue, Yellow }

/// <summary>The level-up button, in three versions. The yellow one can be held to repeat.</summary>
public sealed class BtnUpgrade : Component
{
    public SceneObject blue, yellow, green;
    public Text? btnText;
    public SceneObject? helpText;
    public OnButtonPressed? longPress;
    public BtnWaitCMD? btnWaitCMD;

    /// <summary>Whether the yellow version can be held, and shows a hint about that.</summary>
    public bool disPlayeHelpText;

    public float timeCD = 1;

    Action? callBack, longPressCallBack;
    Action<int>? longPressEndCallBack;
    float nextClickTime;

    /// <summary>
    /// Whether the player is holding the button. Until it is released, the window is ahead of the server, so updates must wait.
    /// </summary>
    public bool IsHeld => longPress.Alive?.IsDown == true;

    /// <summary>Whether the window still shows the last step, whose price doesn't apply to the next one.</summary>
    bool IsWaiting => btnWaitCMD.Alive?.IsWaiting == true;

    /// <summary>Sets up the button and ends its cool-down.</summary>
    /// <param name="longPressNum">Maximum number of steps per long press.</param>
    public void InitData(
        string text, BtnColor btnColor, Action? Callback, Action? longPressingCallBack = null, Action<int>? longPressEndCallBack = null,
        int longPressNum = 1)
    {
        longPress.Alive?.londPressCallBackNum = longPressNum;
        callBack = Callback;
        longPressCallBack = longPressingCallBack;
        this.longPressEndCallBack = longPressEndCallBack;

        StopRoutines();
        SetBtnsClolor(false);
        nextClickTime = Clock.Time;

        btnText.Alive?.Value = text;
        yellow.Active = btnColor == BtnColor.Yellow;
        blue.Active = btnColor == BtnColor.Blue;
        green.Active = btnColor == BtnColor.Green;
        helpText.Alive?.Active = btnColor == BtnColor.Yellow && disPlayeHelpText;

        // All versions share the same caption.
        btnText.Alive?.Color = Theme.Color(btnColor == BtnColor.Yellow ? "ink" : "cream");
    }

    public void ClickObj()
    {
        if (IsWaiting || nextClickTime > Clock.Time) return;

        nextClickTime = Clock.Time + timeCD;
        if (IsRunning) StartRoutine(CoolDown());
        callBack?.Invoke();
    }

    public void HideHelp() => helpText.Alive?.Active = false;

    public void SetBtnsClolor(bool isGrey)
    {
        foreach (var variant in (ReadOnlySpan<SceneObject>)[yellow, blue, green])
            variant.Get<Image>().Grey = isGrey;
    }

    protected override void OnCreate()
    {
        SceneObject.Find<EventTriggerListener>()?.IsAutoEndLongPress = false;
        SceneObject.OnClick(ClickObj);
        blue.OnClick(ClickObj);
        green.OnClick(ClickObj);
        if (longPress == null || !disPlayeHelpText)
        {
            yellow.OnClick(ClickObj);
            return;
        }

        // OnButtonPressed handles the press. The click at its end must not count as another click on the whole button.
        yellow.OnClick(() => { });
        longPress.IsBlocked = () => IsWaiting;
        longPress.ClickCallBack = ClickObj;
        longPress.LongPressCallBack = () => longPressCallBack?.Invoke();
        longPress.LongPressEndCallBack = count => longPressEndCallBack?.Invoke(count);
    }

    protected override void OnEnable() => SetBtnsClolor(false);

    protected override void OnDisable() => btnWaitCMD.Alive?.SceneObject.Active = false;

    IEnumerator CoolDown()
    {
        SetBtnsClolor(true);
        yield return Wait.Seconds(timeCD);
        SetBtnsClolor(false);
    }
}
