namespace Script.Logo;

/// <summary>Tells about once a second how many frames there are in one.</summary>
sealed class FrameCounter
{
    int firstFrame;
    float begin;

    public void Restart()
    {
        firstFrame = Clock.Frame;
        begin = Clock.RealTime;
    }

    /// <summary>Call it in each frame. It gives the rate when a second is over, else null, and begins anew.</summary>
    public float? Take()
    {
        float seconds = Clock.RealTime - begin;
        if (seconds < 1) return null;

        float rate = (Clock.Frame - firstFrame) / seconds;
        Restart();
        return rate;
    }
}
