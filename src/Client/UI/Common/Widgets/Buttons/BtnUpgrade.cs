namespace UI;

public enum BtnColor { Green, Blue, Yellow }

/// <summary>The level-up button: one of three faces, grey for a while after each click. The yellow one can be held to repeat.</summary>
public sealed class BtnUpgrade : Component
{
    public SceneObject blue, yellow, green;
    public Text? btnText;
    public SceneObject? helpText;
    public OnButtonPressed? longPress;
    public BtnWaitCMD? btnWaitCMD;

    /// <summary>Lets the yellow face be held, and says so.</summary>
    public bool disPlayeHelpText;

    public float timeCD = 1;

    Action? callBack, longPressCallBack;
    Action<int>? longPressEndCallBack;
    float clickTime;

    /// <summary>The player holds the button. Until he lets go, the window runs ahead of the server, and news must wait.</summary>
    public bool IsHeld => longPress.Alive?.IsDown == true;

    /// <summary>The window still shows the last step, whose price a further one no longer has.</summary>
    bool IsWaiting => btnWaitCMD.Alive?.IsWaiting == true;

    /// <summary>
    /// Sets up the button, which is ready at once. <paramref name="longPressNum"/> is the most that one long press can count.
    /// </summary>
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
        clickTime = Clock.Time;

        btnText.Alive?.Value = text;
        yellow.Active = btnColor == BtnColor.Yellow;
        blue.Active = btnColor == BtnColor.Blue;
        green.Active = btnColor == BtnColor.Green;
        helpText.Alive?.Active = btnColor == BtnColor.Yellow && disPlayeHelpText;

        // The one caption lies over whichever face is shown.
        btnText.Alive?.Color = Theme.Color(btnColor == BtnColor.Yellow ? "ink" : "cream");
    }

    public void ClickObj()
    {
        if (IsWaiting || clickTime > Clock.Time) return;

        clickTime = Clock.Time + timeCD;
        if (IsRunning) StartRoutine(CoolDown());
        callBack?.Invoke();
    }

    public void HideHelp() => helpText.Alive?.Active = false;

    public void SetBtnsClolor(bool isGrey)
    {
        foreach (var face in (ReadOnlySpan<SceneObject>)[yellow, blue, green])
            face.Get<Image>().Grey = isGrey;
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

        // The press is heard below; the click that ends it isn't another one for the whole button.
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
