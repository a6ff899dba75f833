using System.Diagnostics;

namespace Platform;

/// <summary>
/// The game's clock. It runs in real time, unless <see cref="HostOptions.IsStepped"/> is set: then it only advances with the frames.
/// </summary>
public static class Clock
{
    /// <summary>Maximum length of a frame in game time at normal speed, in seconds.</summary>
    const float MaxDelta = .33f;

    /// <summary>Tolerance for rounding: frame times are floats, so their sum may be slightly less than a round number.</summary>
    const double Tolerance = 1e-5;

    static readonly Stopwatch watch = Stopwatch.StartNew();

    /// <summary>The time that stepped frames have added to the stopwatch.</summary>
    static long steppedTicks;

    /// <summary>The date at second 0, in ticks.</summary>
    static long dateTicks = DateTime.UtcNow.Ticks;

    /// <summary>The length of this frame in game time: 0 while paused, and never more than .33 times the scale.</summary>
    public static float Delta { get; private set; }

    /// <summary>Game time at the start of this frame.</summary>
    public static float Time => (float)ExactTime;

    /// <summary>Length of this frame in real time.</summary>
    public static float RealDelta { get; private set; }

    /// <summary>Real time since the start, in seconds. It also advances within a frame.</summary>
    public static float RealTime => (float)Elapsed.TotalSeconds;

    /// <summary>Speed of game time; 0 pauses the game. A change takes effect in the next frame.</summary>
    public static float Scale { get; set => field = Math.Max(0, value); } = 1;

    public static int Frame { get; private set; }

    /// <summary>The current date and time. May be read on any thread, including those of the local server.</summary>
    public static DateTime UtcNow
    {
        get => new(Volatile.Read(ref dateTicks) + Elapsed.Ticks, DateTimeKind.Utc);
        internal set => Volatile.Write(ref dateTicks, value.Ticks - Elapsed.Ticks);
    }

    /// <summary>
    /// <see cref="Time"/> without its rounding, for deadlines that must fall in the same frame however long the game has run.
    /// </summary>
    public static double ExactTime { get; private set; }

    /// <summary>Real time at the start of this frame.</summary>
    internal static double ExactRealTime { get; private set; }

    /// <summary>
    /// <see cref="RealTime"/> without rounding. Changing the system clock doesn't affect it. On some systems it stops while the machine
    /// sleeps.
    /// </summary>
    public static TimeSpan Elapsed => watch.Elapsed + TimeSpan.FromTicks(Volatile.Read(ref steppedTicks));

    /// <summary>Whether <see cref="ExactTime"/> has reached this time.</summary>
    public static bool HasReached(double time) => ExactTime >= time - Tolerance;

    /// <summary>Whether <see cref="ExactRealTime"/> has reached this time.</summary>
    internal static bool HasReachedReal(double realTime) => ExactRealTime >= realTime - Tolerance;

    /// <summary>Makes a stepped frame wait for background work, so that tests can count frames. Never blocks the running game.</summary>
    public static void HoldFor(Task work)
    {
        if (Host.Options.IsStepped) Task.WaitAny(work);
    }

    /// <summary>Begins a frame of the given length; 0 for the real time since the last one.</summary>
    internal static void Advance(float seconds)
    {
        if (seconds > 0)
        {
            watch.Stop();
            Interlocked.Add(ref steppedTicks, (long)Math.Ceiling(seconds * (double)TimeSpan.TicksPerSecond));
        }
        else
        {
            watch.Start();

            // The stopwatch may stop while the machine sleeps, but the date must not.
            if (steppedTicks == 0) UtcNow = DateTime.UtcNow;
        }

        double now = Elapsed.TotalSeconds;
        RealDelta = seconds > 0 ? seconds : (float)(now - ExactRealTime);
        Delta = Math.Min(RealDelta, MaxDelta) * Scale;
        ExactRealTime = now;
        ExactTime += Delta;
        Frame++;
    }

    /// <summary>Resets the clock to second 0 and the current date.</summary>
    internal static void Reset(bool running)
    {
        watch.Reset();
        if (running) watch.Start();
        steppedTicks = 0;
        ExactTime = 0;
        ExactRealTime = 0;
        Delta = 0;
        RealDelta = 0;
        Scale = 1;
        Frame = 0;
        UtcNow = DateTime.UtcNow;
    }
}
