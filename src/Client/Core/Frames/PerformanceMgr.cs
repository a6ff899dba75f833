using System.Diagnostics;

namespace Skeln;

/// <summary>Measures how much of the current frame is left for deferrable work. All times are in milliseconds.</summary>
public sealed class PerformanceMgr : Component
{
    public int targetFrameRate = 60;
    public float frameTimeBudgetRatio = .5f;

    static PerformanceMgr instance = null!;

    /// <summary>Stopwatch timestamp of this frame's update.</summary>
    static long tickTime;

    public static float targetFrameTime => 1000f / instance.targetFrameRate;
    public static float frameTimeBudget => targetFrameTime * instance.frameTimeBudgetRatio;

    /// <summary>The system's uptime in milliseconds.</summary>
    public static int realtimeTickTime => Environment.TickCount;
    public static float realtimeFrameTime => (float)Stopwatch.GetElapsedTime(tickTime).TotalMilliseconds;

    /// <summary>Negative once the budget is used up.</summary>
    public static float realtimeFrameTimeBudget => frameTimeBudget - realtimeFrameTime;

    protected override void OnCreate() => instance = this;
    protected override void OnUpdate() => tickTime = Stopwatch.GetTimestamp();
}
