/*
 * Compares the cost of the timer, frame callback and event managers with bare loops over the same
 * amounts. Register fills both sides once, and the lambdas only count calls, so the difference is
 * mostly the managers' own work. SteadyFrame runs the three update phases of one frame, while
 * EventToTenListeners measures a single event.
 */
using BenchmarkDotNet.Attributes;
using Common;
using Skeln;

namespace Benchmarks;

/// <summary>
/// A typical frame with 2,000 timers and 500 frame callbacks. The baseline loops over plain collections, which can't change meanwhile.
/// </summary>
[MemoryDiagnoser]
public class FrameBenchmarks
{
    const int Timers = 2000, Callbacks = 500;
    const float Frame = 1 / 60f;

    readonly float[] plainTimers = new float[Timers];
    readonly List<Action<float>> plainCallbacks = [];
    int calls;

    [GlobalSetup]
    public void Register()
    {
        ThreadMgr.Init();
        NTimer.Init();
        for (int i = 0; i < Timers; i++) NTimer.Tick(NTimer.INF, 1, () => calls++);
        for (int i = 0; i < Callbacks; i++) plainCallbacks.Add(_ => calls++);
        // Registers the very delegates that the baseline calls, each with an owner of its own.
        foreach (var callback in plainCallbacks)
            FrameUpdateMgr.RegisterRenderingUpdate(new object(), callback);
        for (int i = 0; i < 10; i++)
            EventMgr.RegisterEvent(TEventType.PlayerPowerChange, (long _) => { calls++; }, new object());
    }

    [Benchmark(Baseline = true)]
    public void BareArrays()
    {
        foreach (var callback in plainCallbacks) callback(Frame);
        foreach (ref float time in plainTimers.AsSpan())
        {
            // Adds a sixtieth of a second per call, so a timer fires about once in sixty calls,
            // like the one-second timers of Register.
            if ((time += Frame) >= 1)
            {
                time = 0;
                calls = calls + 1;
            }
        }
    }

    [Benchmark]
    public void SteadyFrame()
    {
        FrameUpdateMgr.RenderingUpdate(Frame);
        FrameUpdateMgr.FixedUpdate(Frame);
        FrameUpdateMgr.LateUpdate(Frame);
    }

    [Benchmark]
    public void EventToTenListeners() => EventMgr.FireEvent(TEventType.PlayerPowerChange, 5L);
}
