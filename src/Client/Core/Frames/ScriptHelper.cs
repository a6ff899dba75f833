public static class ScriptHelper
{
    /// <summary>Calls back once a wait or a routine is over; with nothing to wait for, in the next frame.</summary>
    public static void YieldAndCallback(object? to_yield, Action callback) => RoutineMgr.StartRoutine(CoBody(to_yield, callback));

    /// <summary>Missing or destroyed.</summary>
    public static bool IsNull(EngineObject? o) => o == null;

    static IEnumerator CoBody(object? to_yield, Action callback)
    {
        yield return to_yield;
        callback();
    }
}
