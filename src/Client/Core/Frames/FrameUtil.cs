namespace UI;

/// <summary>Spreads work over several frames. Jobs run in order, one step per frame, or more if many are waiting.</summary>
public sealed class FrameUtil : Component
{
    // Queue lengths above which a frame runs a second step, a third step, and as many as needed.
    const int SecondStepAbove = 10;
    const int ThirdStepAbove = 20;
    const int MaxWaiting = 30;

    readonly Queue<IEnumerator> routineQueue = [];
    IEnumerator? currentWork;

    public static FrameUtil Instance => field = field.Alive ?? Create();

    /// <summary>Each yield ends a step, without waiting for the yielded value. If a job yields another job, that one replaces it.</summary>
    public void EnqueueWork(IEnumerator work) => routineQueue.Enqueue(work);

    protected override void OnUpdate()
    {
        while (routineQueue.Count > MaxWaiting) Step();
        if (routineQueue.Count > ThirdStepAbove) Step();
        if (routineQueue.Count > SecondStepAbove) Step();
        Step();
    }

    void Step()
    {
        // Cleared first, so that a job that throws is dropped.
        var work = currentWork;
        currentWork = null;
        if (work == null && !routineQueue.TryDequeue(out work)) return;

        if (work.MoveNext()) currentWork = work.Current as IEnumerator ?? work;
    }

    static FrameUtil Create()
    {
        var host = new SceneObject(nameof(FrameUtil));
        host.KeepOnLoad();
        return host.Add<FrameUtil>();
    }
}
