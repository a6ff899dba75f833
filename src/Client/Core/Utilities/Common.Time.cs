namespace Skeln;

// Stamps count from the start of 1970, in milliseconds unless their name says otherwise.
public static partial class Common
{
    public const long UTC_1970_TICK = 621355968000000000;
    public static readonly DateTime UTC_1970 = DateTime.UnixEpoch;

    public static long GetUtcTime() => GetUtcTimestamp();
    public static long GetUtcTimestamp() => (Clock.UtcNow.Ticks - UTC_1970_TICK) / TimeSpan.TicksPerMillisecond;

    /// <summary>What the clock on the wall reads, taken as if it were UTC.</summary>
    public static long GetLocalTimestamp() => (Clock.UtcNow.ToLocalTime().Ticks - UTC_1970_TICK) / TimeSpan.TicksPerMillisecond;

    /// <summary>Now, in whole seconds.</summary>
    public static string GetTimeStamp() => Convert.ToInt64((Clock.UtcNow - UTC_1970).TotalSeconds).ToString();

    /// <summary>The stamp of the date as it reads, whatever its zone.</summary>
    public static long GetTimeStamp(DateTime date) => Convert.ToInt64((date - UTC_1970).TotalMilliseconds);

    /// <summary>In local time.</summary>
    public static DateTime GetTimeByServerSecondsTime(long time) => UTC_1970.AddSeconds(time).ToLocalTime();
    public static DateTime GetTimeByServerMillisecondsTime(long time) => UTC_1970.AddMilliseconds(time).ToLocalTime();
    public static DateTime ConvertUnixTimeStampToDateTime(long timestamp) => GetTimeByServerMillisecondsTime(timestamp);

    /// <summary>In local time. Anything but a stamp is logged and gives the present, in UTC.</summary>
    public static DateTime ConvertUnixTimeStampToDateTime(string? strTimestamp)
    {
        long stamp = 0;
        try
        {
            stamp = long.Parse(strTimestamp!);
            return ConvertUnixTimeStampToDateTime(stamp);
        }
        catch (Exception e) when (e is FormatException or OverflowException or ArgumentException)
        {
            D.Error("ConvertUnixTimeStampToDateTime strTimestamp={0},lTimestamp={1}", strTimestamp, stamp);
            D.Error("ConvertUnixTimeStampToDateTime Exception={0}", e);
            return Clock.UtcNow;
        }
    }

    /// <summary>The local time of day: 17:08:09.</summary>
    public static string ConvertUnixTimeStampToDateTimeString(string strTimestamp) =>
        ConvertUnixTimeStampToDateTime(long.Parse(strTimestamp)).ToString("T");

    public static string GetFormatUTCTime() => Clock.UtcNow.ToString("yyyy-MM-dd HH:mm:ss.ffffff");
}
