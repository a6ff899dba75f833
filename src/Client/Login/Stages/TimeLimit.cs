namespace GameState;

/// <summary>
/// How long a step may take. Setting the device's clock doesn't touch it, and in the background it begins anew. A frame that was held up
/// counts as a short one, or a busy machine would give up on an answer that is already there.
/// </summary>
sealed class TimeLimit(float seconds)
{
    const float LongestFrame = .5f;

    /// <summary>Null while nothing is waited for.</summary>
    float? lastFrame;

    float waited;

    public void Start()
    {
        lastFrame = Clock.RealTime;
        waited = 0;
    }

    public void Stop() => lastFrame = null;

    /// <summary>To be asked every frame. It is true once, when the time has run out.</summary>
    public bool RunsOut()
    {
        if (lastFrame is not { } before) return false;

        waited = GameConfig.IsAppRunBackground ? 0 : waited + Math.Min(Clock.RealTime - before, LongestFrame);
        lastFrame = Clock.RealTime;
        if (waited <= seconds) return false;

        Stop();
        return true;
    }
}
