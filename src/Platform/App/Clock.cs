namespace Platform;

/// <summary>Nothing else reads the time; tests step it.</summary>
public static class Clock
{
    /// <summary>Scaled: they stand still while paused; Delta is .33 at most.</summary>
    public static float Delta => default;
    public static float Time => default;
    /// <summary>Never scaled; RealTime counts from the start.</summary>
    public static float RealDelta => default;
    public static float RealTime => default;
    public static float Scale { get; set; }
    public static int Frame => default;
    /// <summary>Any thread, the local server too.</summary>
    public static DateTime UtcNow => default;
}
