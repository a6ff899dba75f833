namespace GameState;

/// <summary>The managers that somebody has used in this session, and how it ends for them.</summary>
public static class Sessions
{
    static readonly List<ISessionIns> managers = [];

    internal static IReadOnlyList<ISessionIns> Managers => managers;

    /// <summary>Runs every step. One that throws is logged and keeps none of the others from running.</summary>
    public static void TakeDown(params ReadOnlySpan<Action?> steps)
    {
        foreach (var step in steps)
        {
            try
            {
                step?.Invoke();
            }
            catch (Exception e)
            {
                Log.Error(e);
            }
        }
    }

    internal static void Join(ISessionIns manager) => managers.Add(manager);

    internal static void End()
    {
        // By index, since the end of one may ask for another that nobody has used before.
        for (int i = 0; i < managers.Count; i++) TakeDown(managers[i].End);

        foreach (var manager in managers)
        {
            EventMgr.UnregisterEvent(manager);
            MessageMgr.UnregisterMsg(manager);
            FrameUpdateMgr.Unregister(manager);
            manager.LetGo();
        }

        managers.Clear();
    }
}
