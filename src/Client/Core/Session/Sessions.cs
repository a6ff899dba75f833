namespace GameState;

/// <summary>All managers used in the current session. Releases them when it ends.</summary>
public static class Sessions
{
    static readonly List<ISessionIns> managers = [];

    internal static IReadOnlyList<ISessionIns> Managers => managers;

    /// <summary>Runs all steps. If one throws, it is logged and the others still run.</summary>
    public static void TearDown(params ReadOnlySpan<Action?> steps)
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
        // Enumerate by index: ending a manager may create another one.
        for (int i = 0; i < managers.Count; i++) TearDown(managers[i].End);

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
