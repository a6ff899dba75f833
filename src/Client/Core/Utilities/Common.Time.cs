namespace Skeln;

// Timestamps are Unix times, in milliseconds unless stated otherwise.
public static partial class Common
{
    public const long UTC_1970_TICK = 621355968000000000;
    public static readonly DateTime UTC_1970 = DateTime.UnixEpoch;

    public static long GetUtcTime() => GetUtcTimestamp();
    public static long GetUtcTimestamp() => (Clock.UtcNow.Ticks - UTC_1970_TICK) / TimeSpan.TicksPerMillisecond;

    /// <summary>Returns the local time as if it were UTC.</summary>
    public static long GetLocalTimestamp() => (Clock.UtcNow.ToLocalTime().Ticks - UTC_1970_TICK) / TimeSpan.TicksPerMillisecond;

    /// <summary>Returns the current time in whole seconds.</summary>
    public static string GetTimeStamp() => Convert.ToInt64((Clock.UtcNow - UTC_1970).TotalSeconds).ToString();

    /// <summary>Treats the date as UTC, whatever its time zone.</summary>
    public static long GetTimeStamp(DateTime date) => Convert.ToInt64((date - UTC_1970).TotalMilliseconds);

    /// <summary>Returns local time.</summary>
    public static DateTime GetTimeByServerSecondsTime(long time) => UTC_1970.AddSeconds(time).ToLocalTime();
    public static DateTime GetTimeByServerMillisecondsTime(long time) => UTC_1970.AddMilliseconds(time).ToLocalTime();
    public static DateTime ConvertUnixTimeStampToDateTime(long timestamp) => GetTimeByServerMillisecondsTime(timestamp);

    /// <summary>Returns local time. If the text isn't a timestamp, logs an error and returns the current time in UTC.</summary>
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

    /// <summary>Returns the local time of day: 17:08:09.</summary>
    public static string ConvertUnixTimeStampToDateTimeString(string strTimestamp) =>
        ConvertUnixTimeStampToDateTime(long.Parse(strTimestamp)).ToString("T");

    public static string GetFormatUTCTime() => Clock.UtcNow.ToString("yyyy-MM-dd HH:mm:ss.ffffff");
}
