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

    public bool IsDown { get; private set; }

    public void OnPointerDown(PointerData data)
    {
        IsDown = IsBlocked?.Invoke() != true;
        delay = FirstDelay;
        lastTime = Clock.Time;
        counted = 0;
    }

    public void OnPointerUp(PointerData data) => CheckBtnPress();

    public void OnPointerExit(PointerData data) => CheckBtnPress();

    /// <summary>Ends the press. One that has counted less than twice is a click.</summary>
    public void CheckBtnPress()
    {
        if (!IsDown) return;

        IsDown = false;
        if (counted < 2)
            ClickCallBack?.Invoke();
        else
            LongPressEndCallBack?.Invoke(counted);
    }

    protected override void OnDisable() => CheckBtnPress();

    protected override void OnUpdate()
    {
        if (!IsDown || Clock.Time - lastTime <= delay) return;

        lastTime = Clock.Time;
        if (delay > ShortestDelay) delay *= SpeedUp;
        counted++;
        IsDown = counted < londPressCallBackNum;
        if (IsDown)
            LongPressCallBack?.Invoke();
        else
            LongPressEndCallBack?.Invoke(londPressCallBackNum);
    }
}
