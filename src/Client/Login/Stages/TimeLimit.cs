namespace GameState;

/// <summary>
/// A time limit for a step. It doesn't depend on the device's clock, and starts again after the game was in the background. A long frame
/// only counts as a short one. Otherwise, a busy machine might give up although the answer has already arrived.
/// </summary>
sealed class TimeLimit(float seconds)
{
    const float MaxFrameTime = .5f;

    /// <summary>Null while the limit isn't running.</summary>
    float? lastFrame;

    float waited;

    public void Start()
    {
        lastFrame = Clock.RealTime;
        waited = 0;
    }

    public void Stop() => lastFrame = null;

    /// <summary>Must be called every frame. Returns true once, when the time is up.</summary>
    public bool CheckExpired()
    {
        if (lastFrame is not { } before) return false;

        waited = GameConfig.IsAppRunBackground ? 0 : waited + Math.Min(Clock.RealTime - before, MaxFrameTime);
        lastFrame = Clock.RealTime;
        if (waited <= seconds) return false;

        Stop();
        return true;
    }
}
