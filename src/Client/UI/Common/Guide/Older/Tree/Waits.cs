/*
 * Nodes that return Running over many frames until a click, a condition, a delay or a window
 * settles the result. Each keeps its progress in fields between evaluations, so it needs a Reset
 * before it can wait again. Times are compared in milliseconds of GameTime.Time, while the
 * constructors take seconds.
 */
using static Guide.BTNodeStates;

namespace Guide;

/// <summary>Succeeds when the player clicks inside the frame with this key, and fails when they click or drag outside the frames.</summary>
public sealed class BTATargetClick(string path) : BTNode
{
    BTNodeStates? clickState;

    public override void Reset()
    {
        clickState = null;
        EventMgr.UnregisterEvent(this);
    }

    /// <summary>
    /// The first evaluation subscribes and returns Running. The handlers change the state between
    /// frames, and the next evaluation unsubscribes and returns it.
    /// </summary>
    protected override BTNodeStates DoEvaluate()
    {
        if (clickState == null)
        {
            EventMgr.RegisterEvent(TEventType.GuideTargetClick, OnTargetClick, this);
            EventMgr.RegisterEvent(TEventType.GuideMaskClick, OnMaskClick, this);
        }
        else if (clickState != Running)
        {
            EventMgr.UnregisterEvent(this);
        }

        return clickState ??= Running;
    }

    void OnTargetClick(string key)
    {
        if (key == path) clickState = Success;
    }

    void OnMaskClick()
    {
        // A click outside can't undo a success that hasn't been evaluated yet.
        if (clickState != Success) clickState = Fail;
    }
}

/// <summary>Runs until the condition holds; fails once the time is up.</summary>
public sealed class BTAWaitFor : BTNode
{
    readonly Func<bool> waitForCond;
    readonly float waitSecond;
    long? startTime;

    public BTAWaitFor(Func<bool> condition, float seconds)
    {
        waitForCond = condition;
        waitSecond = seconds;
        // The enum's default is Success, which DoEvaluate would take for a condition that has
        // already held.
        nodeState = Running;
    }

    public override void Reset()
    {
        startTime = null;
        nodeState = Running;
    }

    protected override BTNodeStates DoEvaluate()
    {
        startTime ??= GameTime.Time;
        bool holds = waitForCond();
        // The time limit is checked first, so it beats even a condition that holds. With 2 seconds
        // from 10000, 12000 can still succeed and 12001 fails.
        if (GameTime.Time > startTime + (long)(waitSecond * 1000)) return Fail;
        return holds || nodeState == Success ? Success : Running;
    }
}

public sealed class BTAWaitSecond(float seconds) : BTNode
{
    long? endTime;

    public override void Reset() => endTime = null;

    protected override BTNodeStates DoEvaluate()
    {
        long now = GameTime.Time;
        // Set once, so later frames don't move the end: 1.5 seconds from 5000 ends at 6500.
        endTime ??= now + (long)(seconds * 1000);
        return now >= endTime ? Success : Running;
    }
}

/// <summary>Opens a window and runs until it has loaded and had a moment to appear.</summary>
public sealed class BTAShowUI<T>(Func<UIData?>? makeData = null) : BTNode where T : UIBase, new()
{
    readonly BTAWaitSecond settleDelay = new(.3f);
    T? window;

    public override void Reset()
    {
        // Only forgets the window without closing it; the next evaluation calls Show again.
        window = null;
        settleDelay.Reset();
    }

    protected override BTNodeStates DoEvaluate()
    {
        window ??= WndMgr.Show<T>(makeData?.Invoke());
        if (window.IsLoading) return Running;
        // After a success the node keeps succeeding even if the window is no longer loaded,
        // because the delay has already passed.
        return window.IsLoaded || nodeState == Success ? settleDelay.Evaluate() : Fail;
    }
}
