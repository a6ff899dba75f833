namespace Script.Logo;

/// <summary>Measures the frame rate about once per second.</summary>
sealed class FrameCounter
{
    int firstFrame;
    float begin;

    public void Restart()
    {
        firstFrame = Clock.Frame;
        begin = Clock.RealTime;
    }

    /// <summary>Call this once per frame. Returns the frame rate whenever a second has passed, otherwise null.</summary>
    public float? Take()
    {
        float seconds = Clock.RealTime - begin;
        if (seconds < 1) return null;

        float rate = (Clock.Frame - firstFrame) / seconds;
        Restart();
        return rate;
    }
}
