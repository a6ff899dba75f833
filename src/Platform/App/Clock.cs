using System.Diagnostics;

namespace Platform;

/// <summary>
/// The one clock of the game: only sockets, the pace of frames and limits for the work within one read another. It follows the real one
/// until a test steps it; from then on it moves only with the frames.
/// </summary>
public static class Clock
{
    /// <summary>What a frame counts for at most, in seconds.</summary>
    const float LongestDelta = .33f;

    /// <summary>Frame times are floats, so their sum may fall a hair short of a round moment.</summary>
    const double Slack = 1e-5;

    static readonly Stopwatch watch = Stopwatch.StartNew();

    /// <summary>The time that a test's steps have added to the stopwatch's.</summary>
    static long steppedTicks;

    /// <summary>The date at second 0.</summary>
    static long dateTicks = DateTime.UtcNow.Ticks;

    /// <summary>The length of this frame in game time: 0 while paused, and never more than .33 times the scale.</summary>
    public static float Delta { get; private set; }

    /// <summary>Game time at the start of this frame.</summary>
    public static float Time => (float)ExactTime;

    /// <summary>The length of this frame, never scaled.</summary>
    public static float RealDelta { get; private set; }

    /// <summary>Seconds since the start, never scaled. It goes on within a frame.</summary>
    public static float RealTime => (float)Elapsed.TotalSeconds;

    /// <summary>0 pauses the game. A change counts from the next frame.</summary>
    public static float Scale { get; set => field = Math.Max(0, value); } = 1;

    public static int Frame { get; private set; }

    /// <summary>The date and time. Any thread may ask, the local server's too.</summary>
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
    /// The exact <see cref="RealTime"/>. Whoever sets the machine's clock doesn't change it; on some systems it stands still while the
    /// machine sleeps.
    /// </summary>
    public static TimeSpan Elapsed => watch.Elapsed + TimeSpan.FromTicks(Volatile.Read(ref steppedTicks));

    /// <summary>Whether this moment of <see cref="ExactTime"/> has come.</summary>
    public static bool HasReached(double time) => ExactTime >= time - Slack;

    /// <summary>Whether this moment of <see cref="ExactRealTime"/> has come.</summary>
    internal static bool HasReachedReal(double realTime) => ExactRealTime >= realTime - Slack;

    /// <summary>
    /// Has a stepped frame wait for background work, so that tests can count frames. The running game never waits.
    /// </summary>
    public static void HoldFor(Task work)
    {
        if (Host.Options.Stepped) Task.WaitAny(work);
    }

    /// <summary>Begins a frame of the given length; 0 = as long as the last one really took.</summary>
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

            // The stopwatch may stand still while the machine sleeps; the date must not.
            if (steppedTicks == 0) UtcNow = DateTime.UtcNow;
        }

        double now = Elapsed.TotalSeconds;
        RealDelta = seconds > 0 ? seconds : (float)(now - ExactRealTime);
        Delta = Math.Min(RealDelta, LongestDelta) * Scale;
        ExactRealTime = now;
        ExactTime += Delta;
        Frame++;
    }

    /// <summary>Goes back to second 0 and today's date.</summary>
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
