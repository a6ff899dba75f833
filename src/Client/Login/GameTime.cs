namespace Logic;

[Later("Login")]
public static class GameTime
{
    /// <summary>The server's clock, in milliseconds since 1970.</summary>
    public static long Time => new DateTimeOffset(Clock.UtcNow).ToUnixTimeMilliseconds();
}
