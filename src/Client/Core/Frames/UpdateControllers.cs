namespace Skeln;

/// <summary>Hands every callback the same time.</summary>
public sealed class DeltaTimeUpdateController : LoopActionController<Action<float>, LoopNode<Action<float>>>
{
    public float DeltaTime { get; set; }

    protected override void InvokeAction(ref LoopNode<Action<float>> node) => node.Action(DeltaTime);
}

/// <summary>Tells every callback how the alternating labels look in this frame.</summary>
public sealed class LabelUpdateController : LoopActionController<Action<float, int>, LoopNode<Action<float, int>>>
{
    /// <summary>The label's alpha.</summary>
    public float DeltaTime { get; set; }

    /// <summary>Which of the two contents they show.</summary>
    public int CurrentLabel { get; set; }

    protected override void InvokeAction(ref LoopNode<Action<float, int>> node) => node.Action(DeltaTime, CurrentLabel);
}

/// <summary>Calls each callback about once an interval with the game time since its last call, a few of them in every frame.</summary>
public sealed class IntervalUpdateController(float intervalTime)
    : LoopActionController<Action<float>, IntervalUpdateController.LoopNodeInterval>
{
    float performDeltaTime;
    int splitPerformIndex;

    public float IntervalTime => intervalTime;
    public float DeltaTime { get; set; }

    public override void Perform()
    {
        int slots = m_UpperBound;
        if (IntervalTime <= 0 || slots == 0) return;
        if (splitPerformIndex >= slots) splitPerformIndex = 0;

        performDeltaTime = Math.Min(IntervalTime, performDeltaTime + DeltaTime);
        int due = (int)(Math.Clamp(performDeltaTime / IntervalTime, 0, 1) * slots);
        if (due < 1) return;

        performDeltaTime -= IntervalTime * due / slots;
        int end = splitPerformIndex + due;
        if (end >= slots) end = FinishCycle(end);
        while (splitPerformIndex < end) PerformNext();
    }

    protected override void InvokeAction(ref LoopNodeInterval node)
    {
        float elapsed = Clock.Time - node.LastUpdateTime;
        node.LastUpdateTime = Clock.Time;
        node.Action(elapsed);
    }

    /// <summary>Gives how many slots of the next cycle are due as well. Only between two cycles may the slots move.</summary>
    int FinishCycle(int end)
    {
        while (splitPerformIndex < m_UpperBound) PerformNext();
        splitPerformIndex = 0;

        int rest = m_UpperBound == 0 ? 0 : end % m_UpperBound;
        if (m_NeedResync) Resync();
        return m_UpperBound == 0 ? 0 : rest % m_UpperBound;
    }

    void PerformNext() => DoPerform(ref m_Queue[splitPerformIndex++]);

    public record struct LoopNodeInterval(object Listener, Action<float> Action, bool IsUsing, float LastUpdateTime)
        : ILoopNode<Action<float>>
    {
        public void SetValue(object newListener, Action<float> newAction, bool isUsing) =>
            this = new(newListener, newAction, isUsing, Clock.Time);
    }
}
