using System.Diagnostics.CodeAnalysis;

namespace Skeln;

/// <summary>
/// Countdowns and repeating ticks in game time. A timer is known by its id and reused by the service (<see cref="CountDown"/>,
/// <see cref="Tick"/>), or held by its caller, who can pause and restart it. It counts from the frame after its start.
/// A timer that runs out is destroyed after its last call: to go on from that callback, start another one.
/// </summary>
public static class NTimer
{
    /// <summary>No timer ever has this id.</summary>
    public const int TIMER_ID_NULL = 0;

    /// <summary>The running time of a tick without end.</summary>
    public const long INF = long.MaxValue;

    const string Listener = "NTimer";

    // Only the late pass changes the live table, so callbacks may start and stop whatever they like.
    static readonly Dictionary<int, Timer> timers = [];
    static readonly Dictionary<int, Timer> timersToAdd = [];
    static readonly HashSet<int> timersToRemove = [];
    static readonly Stack<Timer> timerPool = [];
    static int timerIDCounter;
    static bool inited;

    public static int TimerPoolSize { get; set; } = 1000;

    internal static int Count => timers.Count;

    /// <summary>Joins the frame passes. Timers made before it are forgotten.</summary>
    public static void Init()
    {
        if (inited) return;

        inited = true;
        Clear();
        FrameUpdateMgr.RegisterFixedUpdate(Listener, FixedUpdate);
        FrameUpdateMgr.RegisterLateUpdate(Listener, LateUpdate);
    }

    /// <summary>Forgets every timer. Their ids are never given again.</summary>
    public static void DeInit()
    {
        FrameUpdateMgr.UnregisterLateUpdate(Listener);
        FrameUpdateMgr.UnregisterFixedUpdate(Listener);
        Clear();
        inited = false;
    }

    /// <summary>A timer for the caller to hold; it waits to be started.</summary>
    public static Timer New()
    {
        var timer = timerPool.TryPop(out var free) ? free : new Timer();
        InitTimer(timer);
        PendingAdd(timer);
        return timer;
    }

    /// <summary>Calls once after that many seconds. Gives the id for <see cref="Destroy"/>.</summary>
    public static int CountDown(float second, Action? callback)
    {
        var timer = CountDownNoPool(second, callback);
        timer.AutoPooled = true;
        return timer.ID;
    }

    public static Timer CountDownNoPool(float second, Action? callback)
    {
        var timer = New();
        timer.StartCountdown(second, callback);
        return timer;
    }

    /// <summary>
    /// Starts the caller's timer afresh, making one if there is none yet. The timer's own last call can't do so, since it ends after that:
    /// there <see cref="SafeDestroy"/> comes first.
    /// </summary>
    public static void CountDownNoPool([NotNull] ref Timer? timer, float second, Action? callback) =>
        (timer ??= New()).StartCountdown(second, callback);

    /// <summary>Calls every <paramref name="interval"/> seconds, once a frame at most, for <paramref name="second"/> seconds.</summary>
    public static int Tick(float second, float interval, Action? callback)
    {
        var timer = New();
        timer.AutoPooled = true;
        timer.StartTick(second, interval, callback);
        return timer.ID;
    }

    /// <summary>Starts the caller's timer afresh, making one if there is none yet.</summary>
    public static void TickNoPool([NotNull] ref Timer? timer, float second, float interval, Action? callback) =>
        (timer ??= New()).StartTick(second, interval, callback);

    /// <summary>An id that names no timer does nothing.</summary>
    public static void Destroy(int timerID)
    {
        if (timers.TryGetValue(timerID, out var timer) || timersToAdd.TryGetValue(timerID, out timer))
            timer.Destroy();
    }

    public static void SafeDestroy(ref Timer? timer)
    {
        timer?.Destroy();
        timer = null;
    }

    /// <summary>Fires what was due before this frame, then adds the frame's time.</summary>
    public static void FixedUpdate(float deltaTime)
    {
        foreach (var timer in timers.Values)
        {
            if (!timer.Active) continue;

            if (timer.Time >= timer.EndTime)
                End(timer);
            else if (timer.IsRepeat)
                Repeat(timer, deltaTime);
            else
                timer.Time += deltaTime;
        }
    }

    /// <summary>Applies the starts and stops of this frame.</summary>
    public static void LateUpdate(float deltaTime)
    {
        foreach (var (id, timer) in timersToAdd) timers[id] = timer;
        timersToAdd.Clear();

        foreach (int id in timersToRemove)
        {
            if (timers.Remove(id, out var timer) && timer.AutoPooled && timerPool.Count < TimerPoolSize)
                timerPool.Push(timer);
        }

        timersToRemove.Clear();
    }

    internal static void PendingAdd(Timer timer)
    {
        timersToRemove.Remove(timer.ID);
        timersToAdd[timer.ID] = timer;
    }

    internal static void PendingRemove(Timer timer)
    {
        timersToAdd.Remove(timer.ID);
        timersToRemove.Add(timer.ID);
    }

    static void End(Timer timer)
    {
        if (!timer.IsRepeat || timer.IntervalIsDue || timer.DelayIsDue) Fire(timer);
        timer.Destroy();
    }

    static void Repeat(Timer timer, float deltaTime)
    {
        // What a long frame leaves over is dropped: a tick never fires twice to catch up.
        if (timer.DelayIsDue) FireAndRewind(timer);
        if (timer.IntervalIsDue && timer.Active) FireAndRewind(timer);
        timer.IntervalTime += deltaTime;
        timer.Time += deltaTime;
    }

    static void FireAndRewind(Timer timer)
    {
        Fire(timer);
        timer.IntervalTime = 0;
    }

    static void Fire(Timer timer)
    {
        timer.Delay = 0;
        try
        {
            timer.CallBack?.Invoke();
        }
        catch (Exception e)
        {
            D.Error(e);
        }
    }

    static void InitTimer(Timer timer)
    {
        timer.ID = ++timerIDCounter;
        timer.CallBack = null;

        timer.Time = 0;
        timer.IntervalTime = 0;
        timer.Interval = 0;
        timer.Delay = 0;
        timer.EndTime = 0;

        timer.IsRepeat = false;
        timer.Active = false;
        timer.AutoPooled = false;
        timer.IsDestroyed = false;
    }

    static void Clear()
    {
        timers.Clear();
        timersToAdd.Clear();
        timersToRemove.Clear();
        timerPool.Clear();
    }

    /// <summary>All times are seconds. <see cref="NTimerExtensions"/> starts and stops it.</summary>
    public sealed class Timer
    {
        public int ID { get; internal set; }

        /// <summary>How long it has run since its start.</summary>
        public float Time { get; set; }

        /// <summary>How long it has run since it last fired.</summary>
        public float IntervalTime { get; set; }

        public float Interval { get; set; }

        /// <summary>Above 0: when a tick fires first, if that is sooner than its interval.</summary>
        public float Delay { get; set; }

        public float EndTime { get; set; }
        public bool IsRepeat { get; internal set; }
        public bool Active { get; internal set; }
        public bool AutoPooled { get; internal set; }
        public bool IsDestroyed { get; internal set; }
        public Action? CallBack { get; set; }

        internal bool DelayIsDue => Delay > 0 && IntervalTime >= Delay;
        internal bool IntervalIsDue => IntervalTime >= Interval;
    }
}
