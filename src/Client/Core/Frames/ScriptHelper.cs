public static class ScriptHelper
{
    /// <summary>Calls back after the given wait or routine, or in the next frame if it is null.</summary>
    public static void YieldAndCallback(object? to_yield, Action callback) => RoutineMgr.StartRoutine(CoBody(to_yield, callback));

    /// <summary>True if the object is null or destroyed.</summary>
    public static bool IsNull(EngineObject? o) => o == null;

    static IEnumerator CoBody(object? to_yield, Action callback)
    {
        yield return to_yield;
        callback();
    }
}
