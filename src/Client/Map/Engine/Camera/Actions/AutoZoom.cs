namespace Skeln.Map;

/// <summary>Animates a value in real time. The change accelerates for most of the time and slows down at the end.</summary>
struct AutoZoom
{
    /// <summary>The fraction of the time, and of the change, after which it slows down.</summary>
    const float SlowdownStart = .7f;

    float from, to;
    int startTime, endTime;

    public bool IsRunning { get; private set; }

    static int Now => (int)(Clock.RealTime * 1000);

    /// <summary>Does nothing if the animation is already running.</summary>
    public void Start(float from, float to, float milliseconds)
    {
        if (IsRunning) return;

        IsRunning = true;
        this.from = from;
        this.to = to;
        startTime = Now;
        endTime = startTime + (int)milliseconds;
    }

    public void Stop() => IsRunning = false;

    /// <summary>Returns the current value. The animation stops when it has returned the final one.</summary>
    public float Step()
    {
        if (Now >= endTime)
        {
            IsRunning = false;
            return to;
        }

        float t = (Now - startTime) / (float)(endTime - startTime);
        float done = t < SlowdownStart
            ? t * t / SlowdownStart
            : SlowdownStart + (1 - SlowdownStart) * MathF.Sqrt((t - SlowdownStart) / (1 - SlowdownStart));
        return float.Lerp(from, to, done);
    }
}
