namespace Skeln.Map;

/// <summary>A value that moves to another one in real time. It gathers speed for most of the time and slows down in the rest.</summary>
struct AutoZoom
{
    /// <summary>The share of the time, and of the way, after which it slows down.</summary>
    const float Settling = .7f;

    float from, to;
    int startTime, endTime;

    public bool IsRunning { get; private set; }

    static int Now => (int)(Clock.RealTime * 1000);

    /// <summary>Ignored while it is running.</summary>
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

    /// <summary>Tells the present value. Once that is the last one, it stops running.</summary>
    public float Step()
    {
        if (Now >= endTime)
        {
            IsRunning = false;
            return to;
        }

        float t = (Now - startTime) / (float)(endTime - startTime);
        float done = t < Settling
            ? t * t / Settling
            : Settling + (1 - Settling) * MathF.Sqrt((t - Settling) / (1 - Settling));
        return float.Lerp(from, to, done);
    }
}
