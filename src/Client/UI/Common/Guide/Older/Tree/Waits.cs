using static Guide.BTNodeStates;

namespace Guide;

/// <summary>Succeeds on a click into the frame with this key, and fails on one beside it.</summary>
public sealed class BTATargetClick(string path) : BTNode
{
    BTNodeStates? m_ClickState;

    public override void Reset()
    {
        m_ClickState = null;
        EventMgr.UnregisterEvent(this);
    }

    protected override BTNodeStates DoEvaluate()
    {
        if (m_ClickState == null)
        {
            EventMgr.RegisterEvent(TEventType.GuideTargetClick, OnTargetClick, this);
            EventMgr.RegisterEvent(TEventType.GuideMaskClick, () => m_ClickState = m_ClickState == Success ? Success : Fail, this);
        }
        else if (m_ClickState != Running)
        {
            EventMgr.UnregisterEvent(this);
        }

        return m_ClickState ??= Running;
    }

    void OnTargetClick(string key)
    {
        if (key == path) m_ClickState = Success;
    }
}

/// <summary>Runs until the condition holds; fails once the time is up.</summary>
public sealed class BTAWaitFor : BTNode
{
    readonly Func<bool> m_WaitForCond;
    readonly float m_WaitSecond;
    long? m_StartTime;

    public BTAWaitFor(Func<bool> condition, float seconds) => (m_WaitForCond, m_WaitSecond, nodeState) = (condition, seconds, Running);

    public override void Reset() => (m_StartTime, nodeState) = (null, Running);

    protected override BTNodeStates DoEvaluate()
    {
        m_StartTime ??= GameTime.Time;
        bool holds = m_WaitForCond();
        if (GameTime.Time > m_StartTime + (long)(m_WaitSecond * 1000)) return Fail;
        return holds || nodeState == Success ? Success : Running;
    }
}

public sealed class BTAWaitSecond(float seconds) : BTNode
{
    long? m_EndTime;

    public override void Reset() => m_EndTime = null;

    protected override BTNodeStates DoEvaluate() => GameTime.Time >= (m_EndTime ??= GameTime.Time + (long)(seconds * 1000)) ? Success : Running;
}

/// <summary>Opens a window and runs until it has loaded and had a moment to appear.</summary>
public sealed class BTAShowUI<T>(Func<UIData?>? makeData = null) : BTNode where T : UIBase, new()
{
    readonly BTAWaitSecond settling = new(.3f);
    T? window;

    public override void Reset()
    {
        window = null;
        settling.Reset();
    }

    protected override BTNodeStates DoEvaluate()
    {
        window ??= WndMgr.Show<T>(makeData?.Invoke());
        if (window.IsLoading) return Running;
        return window.IsLoaded || nodeState == Success ? settling.Evaluate() : Fail;
    }
}
