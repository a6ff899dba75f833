namespace Logic;

/// <summary>Server time for the marches on the world map.</summary>
public static class GameServerTimeMgr
{
    public static long Time => GameTime.Time;
    public static double Delay => GameTime.Delay;

    /// <summary>The device's clock, in UTC.</summary>
    public static long LocalTime => Skeln.Common.GetUtcTimestamp();

    public static long GetGameTimeMS() => Time;
}
