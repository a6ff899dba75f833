namespace UI;

/// <summary>Tells a click from a long press, which repeats faster and faster until it is let go or its count is used up.</summary>
public sealed class OnButtonPressed : Component, IPressHandler, IExitHandler
{
    const float FirstDelay = .2f;
    const float ShortestDelay = .01f;
    const float SpeedUp = .4f;

    public Action? ClickCallBack, LongPressCallBack;

    /// <summary>Hears how often the press has counted.</summary>
    public Action<int>? LongPressEndCallBack;

    /// <summary>What is pressed meanwhile doesn't count.</summary>
    public Func<bool>? IsBlocked;

    /// <summary>The most that one press counts.</summary>
    public int londPressCallBackNum = 1;

    /// <summary>Seconds from one count to the next.</summary>
    float delay;

    float lastTime;

    /// <summary>How often the press has counted.</summary>
    int counted;

    /// <summary>The press has counted nothing yet, and may still turn out to be a click.</summary>
    bool mayBeClick;

    public bool IsDown { get; private set; }

    public void OnPointerDown(PointerData data)
    {
        IsDown = IsBlocked?.Invoke() != true;
        delay = FirstDelay;
        lastTime = Clock.Time;
        counted = 0;
        mayBeClick = IsDown;
    }

    public void OnPointerUp(PointerData data)
    {
        // Whoever has slid away has thought better of it, as at any other button.
        bool isClick = mayBeClick && !data.Dragging;
        mayBeClick = false;
        CheckBtnPress();
        if (isClick) ClickCallBack?.Invoke();
    }

    /// <summary>The button shrinks when it is pressed, and may leave a finger that rests on its rim: that can still be a click.</summary>
    public void OnPointerExit(PointerData data) => CheckBtnPress();

    /// <summary>Ends the press. One that has counted once is a click.</summary>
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
        if (delay > ShortestDelay) delay *= SpeedUp;
        counted++;
        mayBeClick = false;
        IsDown = counted < londPressCallBackNum;
        if (IsDown)
            LongPressCallBack?.Invoke();
        else
            LongPressEndCallBack?.Invoke(londPressCallBackNum);
    }
}
