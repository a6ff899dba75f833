namespace UI;

/// <summary>
/// Distinguishes clicks from long presses. A long press repeats faster and faster until it ends or reaches its limit.
/// </summary>
public sealed class OnButtonPressed : Component, IPressHandler, IExitHandler
{
    const float InitialDelay = .2f;
    const float MinDelay = .01f;
    const float SpeedUp = .4f;

    public Action? ClickCallBack, LongPressCallBack;

    /// <summary>Called with the number of repetitions.</summary>
    public Action<int>? LongPressEndCallBack;

    /// <summary>While this returns true, presses are ignored.</summary>
    public Func<bool>? IsBlocked;

    /// <summary>Maximum number of repetitions per press.</summary>
    public int londPressCallBackNum = 1;

    /// <summary>Seconds until the next repetition.</summary>
    float delay;

    float lastTime;

    /// <summary>Number of repetitions so far.</summary>
    int counted;

    /// <summary>Whether there is a press that hasn't repeated yet.</summary>
    bool mayBeClick;

    public bool IsDown { get; private set; }

    public void OnPointerDown(PointerData data)
    {
        IsDown = IsBlocked?.Invoke() != true;
        delay = InitialDelay;
        lastTime = Clock.Time;
        counted = 0;
        mayBeClick = IsDown;
    }

    public void OnPointerUp(PointerData data)
    {
        // If the pointer has been dragged away, the player has changed their mind, as with any other button.
        bool isClick = mayBeClick && !data.Dragging;
        mayBeClick = false;
        CheckBtnPress();
        if (isClick) ClickCallBack?.Invoke();
    }

    /// <summary>
    /// A pressed button shrinks, so a finger at its edge may end up outside. That ends the repetition, but the press can still be a click.
    /// </summary>
    public void OnPointerExit(PointerData data) => CheckBtnPress();

    /// <summary>Ends the press. If it has only repeated once, it is treated as a click.</summary>
    public void CheckBtnPress()
    {
        if (!IsDown) return;

        IsDown = false;
        if (counted == 1)
            ClickCallBack?.Invoke();
        else if (counted > 1)
            LongPressEndCallBack?.Invoke(counted);
    }

    protected override void OnDisable()
    {
        mayBeClick = false;
        CheckBtnPress();
    }

    protected override void OnUpdate()
    {
        if (!IsDown || Clock.Time - lastTime <= delay) return;

        lastTime = Clock.Time;
        if (delay > MinDelay) delay *= SpeedUp;
        counted++;
        mayBeClick = false;
        IsDown = counted < londPressCallBackNum;
        if (IsDown)
            LongPressCallBack?.Invoke();
        else
            LongPressEndCallBack?.Invoke(londPressCallBackNum);
    }
}
