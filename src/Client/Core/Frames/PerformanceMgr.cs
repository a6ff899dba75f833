using System.Diagnostics;

namespace Skeln;

/// <summary>Tells work that can wait how much of this frame is left for it. All times are milliseconds.</summary>
public sealed class PerformanceMgr : Component
{
    public int targetFrameRate = 60;
    public float frameTimeBudgetRatio = .5f;

    static PerformanceMgr instance = null!;

    /// <summary>When the frame began, as a timestamp of the stopwatch, since the game's clock stands still within a frame.</summary>
    static long tickTime;

    public static float targetFrameTime => 1000f / instance.targetFrameRate;
    public static float frameTimeBudget => targetFrameTime * instance.frameTimeBudgetRatio;

    /// <summary>The time of the machine's own clock, in milliseconds.</summary>
    public static int realtimeTickTime => Environment.TickCount;
    public static float realtimeFrameTime => (float)Stopwatch.GetElapsedTime(tickTime).TotalMilliseconds;

    /// <summary>Below 0 once the budget is spent.</summary>
    public static float realtimeFrameTimeBudget => frameTimeBudget - realtimeFrameTime;

    protected override void OnCreate() => instance = this;
    protected override void OnUpdate() => tickTime = Stopwatch.GetTimestamp();
}
