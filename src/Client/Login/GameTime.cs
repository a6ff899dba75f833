namespace Logic;

[Later("Login")]
public static class GameTime
{
    /// <summary>The server's clock, in milliseconds since 1970.</summary>
    public static long Time => new DateTimeOffset(Clock.UtcNow).ToUnixTimeMilliseconds();

    public static long DurationSinceLastAppPause => 0;
    public static float durationTime => 0;

    public static void Init() { }
    public static void Update() { }
}
