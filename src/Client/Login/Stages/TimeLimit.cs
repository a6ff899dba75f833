namespace GameState;

/// <summary>How long a step may take. Setting the device's clock doesn't touch it, and in the background it begins anew.</summary>
sealed class TimeLimit(float seconds)
{
    float? started;

    public void Start() => started = Clock.RealTime;
    public void Stop() => started = null;

    /// <summary>To be asked every frame. True once, when the time has run out.</summary>
    public bool RunsOut()
    {
        if (started == null) return false;
        if (GameConfig.IsAppRunBackground) Start();
        if (Clock.RealTime - started <= seconds) return false;

        Stop();
        return true;
    }
}
