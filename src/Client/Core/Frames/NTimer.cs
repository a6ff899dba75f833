using System.Diagnostics.CodeAnalysis;

namespace Skeln;

/// <summary>
/// Countdowns and repeating timers in game time. Timers started with <see cref="CountDown"/> and <see cref="Tick"/> are identified by an id
/// and pooled. Others belong to the caller, who can pause and restart them.
/// A timer that has run out is destroyed after its last callback. To continue from that callback, start another timer.
/// </summary>
public static class NTimer
{
    /// <summary>Never used as the id of a timer.</summary>
    public const int TIMER_ID_NULL = 0;

    /// <summary>Duration of a repeating timer that never ends.</summary>
    public const long INF = long.MaxValue;

    const string Listener = "NTimer";

    // Timers are added and removed in LateUpdate, so that callbacks can start and stop them while the table is being enumerated.
    static readonly Dictionary<int, Timer> timers = [];
    static readonly Dictionary<int, Timer> timersToAdd = [];
    static readonly HashSet<int> timersToRemove = [];
    static readonly Stack<Timer> timerPool = [];
    static int timerIDCounter;
    static bool inited;

    public static int TimerPoolSize { get; set; } = 1000;

    internal static int Count => timers.Count;

    /// <summary>Registers for the frame updates, and removes all timers created before. Does nothing if already registered.</summary>
    public static void Init()
    {
        if (inited) return;

        inited = true;
        Clear();
        FrameUpdateMgr.RegisterFixedUpdate(Listener, FixedUpdate);
        FrameUpdateMgr.RegisterLateUpdate(Listener, LateUpdate);
    }

    /// <summary>Removes all timers. Their ids aren't reused.</summary>
    public static void DeInit()
    {
        FrameUpdateMgr.UnregisterLateUpdate(Listener);
        FrameUpdateMgr.UnregisterFixedUpdate(Listener);
        Clear();
        inited = false;
    }

    /// <summary>Returns a timer that belongs to the caller and hasn't been started.</summary>
    public static Timer New()
    {
        var timer = timerPool.TryPop(out var free) ? free : new Timer();
        InitTimer(timer);
        PendingAdd(timer);
        return timer;
    }

    /// <summary>Calls back once after the given number of seconds. Returns the id for <see cref="Destroy"/>.</summary>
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
    /// Restarts the caller's timer, or creates it if it is null. A timer can't be restarted from its own last callback, since it is
    /// destroyed afterwards. In that case, call <see cref="SafeDestroy"/> first.
    /// </summary>
    public static void CountDownNoPool([NotNull] ref Timer? timer, float second, Action? callback) =>
        (timer ??= New()).StartCountdown(second, callback);

    /// <summary>Calls back every <paramref name="interval"/> seconds (at most every frame) for <paramref name="second"/> seconds.</summary>
    public static int Tick(float second, float interval, Action? callback)
    {
        var timer = New();
        timer.AutoPooled = true;
        timer.StartTick(second, interval, callback);
        return timer.ID;
    }

    /// <summary>Restarts the caller's timer, or creates it if it is null.</summary>
    public static void TickNoPool([NotNull] ref Timer? timer, float second, float interval, Action? callback) =>
        (timer ??= New()).StartTick(second, interval, callback);

    /// <summary>Ignores unknown ids.</summary>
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

    /// <summary>Fires the timers that were already due, then adds the duration of this frame.</summary>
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

    /// <summary>Applies the timers started and stopped in this frame.</summary>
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
        // After a long frame, the excess time is dropped: the timer doesn't fire twice to catch up.
        if (timer.DelayIsDue) FireAndReset(timer);
        if (timer.IntervalIsDue && timer.Active) FireAndReset(timer);
        timer.IntervalTime += deltaTime;
        timer.Time += deltaTime;
    }

    static void FireAndReset(Timer timer)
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

    /// <summary>Times are in seconds. Use <see cref="NTimerExtensions"/> to start and stop a timer.</summary>
    public sealed class Timer
    {
        public int ID { get; internal set; }

        /// <summary>Time since the start, without pauses.</summary>
        public float Time { get; set; }

        /// <summary>Time since the start or the last callback, without pauses.</summary>
        public float IntervalTime { get; set; }

        public float Interval { get; set; }

        /// <summary>If above 0, delay before the first callback of a repeating timer, unless its interval is shorter.</summary>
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
