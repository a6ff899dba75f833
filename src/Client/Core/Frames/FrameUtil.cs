namespace UI;

/// <summary>Spreads work over frames: jobs run in order, a step a frame, and more steps the more of them wait.</summary>
public sealed class FrameUtil : Component
{
    // How many jobs may wait before a frame takes a second step, a third, and as many as it needs.
    const int SecondStepAbove = 10;
    const int ThirdStepAbove = 20;
    const int MostWaiting = 30;

    readonly Queue<IEnumerator> routineQueue = [];
    IEnumerator? currentWork;

    /// <summary>Made at its first use.</summary>
    public static FrameUtil Instance => field = field.Alive ?? Create();

    /// <summary>What a job yields is no wait, only the end of a step; a job that yields another hands over to it for good.</summary>
    public void EnqueueWork(IEnumerator work) => routineQueue.Enqueue(work);

    protected override void OnUpdate()
    {
        while (routineQueue.Count > MostWaiting) Step();
        if (routineQueue.Count > ThirdStepAbove) Step();
        if (routineQueue.Count > SecondStepAbove) Step();
        Step();
    }

    void Step()
    {
        // Taken out first, so that a job that throws is gone.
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
