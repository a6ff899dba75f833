namespace Skeln;

/// <summary>Passes the same delta time to all callbacks.</summary>
public sealed class DeltaTimeUpdateController : LoopActionController<Action<float>, LoopNode<Action<float>>>
{
    public float DeltaTime { get; set; }

    protected override void InvokeAction(ref LoopNode<Action<float>> node) => node.Action(DeltaTime);
}

/// <summary>Passes the current state of the alternating labels to all callbacks.</summary>
public sealed class LabelUpdateController : LoopActionController<Action<float, int>, LoopNode<Action<float, int>>>
{
    /// <summary>Alpha of the labels.</summary>
    public float DeltaTime { get; set; }

    /// <summary>Index of the content that the labels are showing.</summary>
    public int CurrentLabel { get; set; }

    protected override void InvokeAction(ref LoopNode<Action<float, int>> node) => node.Action(DeltaTime, CurrentLabel);
}

/// <summary>
/// Calls each callback about once per interval with the time since its last call or, at first, since its registration. Spreads the calls
/// over several frames.
/// </summary>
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

        // Callbacks can be removed during the loop, so there may be fewer left than were due.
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
            // Slots can only be moved between two cycles.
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
