using System.Runtime.InteropServices;

namespace Skeln;

public sealed partial class RoutineMgr
{
    /// <summary>Plain delayed calls up to this index run even if the frame has no time left.</summary>
    public int minDelayCallCount = 5;

    /// <summary>Highest index of a plain delayed call within one frame.</summary>
    public int maxDelayCallCount = 30;

    /// <summary>Calls requested in this frame. They run in the next one at the earliest.</summary>
    readonly List<DelayCallInfo> toAddDelayCallInfos = [];

    readonly List<DelayCallInfo> afterFrames = [];
    readonly List<DelayCallInfo> afterSeconds = [];
    readonly Queue<Action> automatic = [];

    enum DelayCallType { Automatic, Frame, Time }

    /// <param name="Left">Remaining frames or seconds, depending on the type.</param>
    record struct DelayCallInfo(DelayCallType Type, float Left, Action Callback);

    /// <summary>Runs the action in a later frame. Actions run in order, and large numbers of them are spread over several frames.</summary>
    public static void DelayCall(Action action) => Request(DelayCallType.Automatic, 0, action);

    public static void DelayCall<T>(Action<T> action, T args)
    {
        ArgumentNullException.ThrowIfNull(action);
        DelayCall(() => action(args));
    }

    /// <summary>0 has the same effect as 1.</summary>
    public static void DelayFrameCall(int frame, Action action) => Request(DelayCallType.Frame, frame, action);

    /// <summary>The delay is in seconds of game time.</summary>
    public static void DelayTimeCall(float delay, Action action) => Request(DelayCallType.Time, delay, action);

    protected override void OnUpdate()
    {
        CountDown(afterFrames, 1);
        CountDown(afterSeconds, Clock.Delta);
        for (int i = 0; automatic.Count > 0 && i <= maxDelayCallCount; i++)
        {
            if (i > minDelayCallCount && PerformanceMgr.realtimeFrameTimeBudget <= 0) break;

            Call(automatic.Dequeue());
        }
    }

    protected override void OnLateUpdate()
    {
        foreach (var call in toAddDelayCallInfos)
        {
            switch (call.Type)
            {
                case DelayCallType.Automatic: automatic.Enqueue(call.Callback); break;
                case DelayCallType.Frame: afterFrames.Add(call); break;
                case DelayCallType.Time: afterSeconds.Add(call); break;
            }
        }

        toAddDelayCallInfos.Clear();
    }

    static void Request(DelayCallType type, float delay, Action action)
    {
        ArgumentNullException.ThrowIfNull(action);
        Instance.toAddDelayCallInfos.Add(new(type, delay, action));
    }

    static void CountDown(List<DelayCallInfo> calls, float passed)
    {
        foreach (ref var call in CollectionsMarshal.AsSpan(calls))
        {
            call.Left -= passed;
            if (call.Left <= 0) Call(call.Callback);
        }

        calls.RemoveAll(call => call.Left <= 0);
    }

    static void Call(Action action)
    {
        try
        {
            action();
        }
        catch (Exception e)
        {
            Log.Error(e);
        }
    }
}
