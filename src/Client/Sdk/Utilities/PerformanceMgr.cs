using System.Diagnostics;

namespace Skeln;

/// <summary>Tells work that can wait how much of this frame is left for it. All times are milliseconds.</summary>
public sealed class PerformanceMgr : Component
{
    public int targetFrameRate = 60;
    public float frameTimeBudgetRatio = .5f;

    static PerformanceMgr s_Instance = null!;

    // Not the game's clock: that one stands still within a frame.
    static long s_TickTime;

    public static float targetFrameTime => 1000f / s_Instance.targetFrameRate;
    public static float frameTimeBudget => targetFrameTime * s_Instance.frameTimeBudgetRatio;
    public static float realtimeFrameTime => (float)Stopwatch.GetElapsedTime(s_TickTime).TotalMilliseconds;

    /// <summary>Below 0 once the budget is spent.</summary>
    public static float realtimeFrameTimeBudget => frameTimeBudget - realtimeFrameTime;

    protected override void OnCreate() => s_Instance = this;
    protected override void OnUpdate() => s_TickTime = Stopwatch.GetTimestamp();
}
