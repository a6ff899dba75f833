namespace Platform;

/// <summary>All routines and awaiting methods, in the order in which they were started.</summary>
static class Waiters
{
    static readonly List<Routine> routines = [];

    public static void Add(Routine routine) => routines.Add(routine);

    public static void Add(Wait wait, Action continuation)
    {
        var routine = new Routine(Await());
        if (Host.IsMainThread)
            routine.Start();
        else
            Frame.Post(routine.Start);

        IEnumerator Await()
        {
            yield return wait;
            continuation();
        }
    }

    public static void Resume()
    {
        for (int i = 0, count = routines.Count; i < count; i++) routines[i].ResumeIfDue();
    }

    public static void ResumeAtEndOfFrame()
    {
        for (int i = 0, count = routines.Count; i < count; i++) routines[i].ResumeAtEndOfFrame();
        routines.RemoveAll(static routine => routine.IsDone);
    }

    public static void Clear() => routines.Clear();
}
