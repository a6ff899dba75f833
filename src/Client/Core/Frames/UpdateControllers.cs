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
        if (IntervalTime <= 0 || m_UpperBound == 0) return;

        performDeltaTime = Math.Min(IntervalTime, performDeltaTime + DeltaTime);
        int due = (int)(performDeltaTime / IntervalTime * m_UpperBound);
        performDeltaTime -= IntervalTime * due / m_UpperBound;

        // Meanwhile there may be fewer callbacks than were due.
        for (; due > 0; due = Math.Min(due - 1, m_UpperBound)) PerformNext();
    }

    protected override void InvokeAction(ref LoopNodeInterval node)
    {
        float elapsed = Clock.Time - node.LastUpdateTime;
        node.LastUpdateTime = Clock.Time;
        node.Action(elapsed);
    }

    void PerformNext()
    {
        if (splitPerformIndex >= m_UpperBound)
        {
            // Only between two cycles may the slots move.
            splitPerformIndex = 0;
            if (m_NeedResync) Resync();
        }

        if (m_UpperBound > 0) DoPerform(ref m_Queue[splitPerformIndex++]);
    }

    public record struct LoopNodeInterval(object Listener, Action<float> Action, bool IsUsing, float LastUpdateTime)
        : ILoopNode<Action<float>>
    {
        public void SetValue(object newListener, Action<float> newAction, bool isUsing) =>
            this = new(newListener, newAction, isUsing, Clock.Time);
    }
}
