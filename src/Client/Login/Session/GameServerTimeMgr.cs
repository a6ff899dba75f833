namespace Logic;

/// <summary>The clock of <see cref="GameTime"/>, except for <see cref="LocalTime"/>.</summary>
public static class GameServerTimeMgr
{
    public static long Time => GameTime.Time;
    public static double Delay => GameTime.Delay;

    /// <summary>The device's clock, in UTC.</summary>
    public static long LocalTime => Skeln.Common.GetUtcTimestamp();

    public static long GetGameTimeMS() => Time;
}
