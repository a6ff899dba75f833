namespace UI;

/// <summary>Amounts, durations and dates as windows show them. Dates are UTC.</summary>
public static class UIStringUtils
{
    const int Minute = 60;
    const int Hour = 3600;
    const long Day = TimeSpan.SecondsPerDay;

    /// <summary>What calls the player once a day does so anew from midnight in UTC+8 on. The server's own day is that of UTC.</summary>
    const int OfferZone = 8 * Hour;

    static readonly string[] unitKeys = ["Common_unit_second", "Common_unit_minute", "Common_unit_hour", "Common_unit_day"];

    /// <summary>A short form of an amount, cut off and not rounded: 1599 is "1.5K".</summary>
    public static string ExchangeValue(double amount, int precision = 1)
    {
        if (amount is >= 0 and < 1000 && amount % 1 == 0) return $"{amount}";
        if (amount < 1000) return Math.Round(amount, precision, MidpointRounding.AwayFromZero).ToString($"N{precision}");

        var (value, unit) = ShortAmount.Of(amount);
        return $"{(double)Math.Round(value, precision, MidpointRounding.ToZero)}{unit}";
    }

    /// <summary>In full: "12,480".</summary>
    public static string ExchangeCostValue(long moneyCount) => PublicFunc.FormatNumberThousands(moneyCount);

    /// <summary>How many of the limit are left: "2/5", with a red 0 when none are.</summary>
    public static string LeftOf(int left, int limit) => left == 0 ? $"<color=#FE334B>0</color>/{limit}" : $"{left}/{limit}";

    /// <param name="produce">An amount a millisecond.</param>
    public static string GetProduceInfoHour(float produce) => UIHelper.PerHour(ExchangeValue(Math.Round(produce * 1000.0 * Hour, 1)));

    /// <summary>Seconds, minutes, hours and days, in this order.</summary>
    public static long[] TimeTranslate(long time)
    {
        var (days, hours, minutes, seconds) = TimeParts.Of(time);
        return [seconds, minutes, hours, days];
    }

    /// <summary>"01:23:45"; from one day on only the days, the begun one included.</summary>
    public static string SecondsToDHMS(long seconds) =>
        seconds >= Day ? $"{seconds / Day + 1}{LocalizationMgr.Get("MENU_unit_time_day")} " : TimeParts.Of(seconds).Clock;

    /// <summary>The digits of a clock, without days and without what is hidden.</summary>
    public static string SecondsToFormatTime(long secs, bool isHideHour = false, bool isHideMin = false) =>
        isHideHour ? $"{secs % Hour / Minute:00}:{secs % Minute:00}"
        : isHideMin ? $"{secs % Minute:00}"
        : TimeParts.Of(secs % Day).Clock;

    /// <inheritdoc cref="SecondsToFormatTime"/>
    public static string MSToFormateTime(long ms, bool isHideHour = false, bool isHideMin = false) =>
        SecondsToFormatTime(ms / 1000, isHideHour, isHideMin);

    /// <summary>The hours go past 24.</summary>
    public static string SecondsToFormatTimeHHMMSS(long secs) => TimeParts.Of(secs).Clock;

    /// <summary>"59:59", then "01:00:00" and on past 24 hours.</summary>
    public static string CommonFormatTime(long ms) =>
        ms / 1000 < Hour ? MSToFormateTime(ms, isHideHour: true) : TimeParts.Of(ms / 1000).Clock;

    /// <summary>Seconds with unit words, "01h00m05s". The precisions count units from the seconds up; the high one is left out.</summary>
    /// <param name="isShort">Drops the zeros at the small end.</param>
    public static string FormatDescTime(long timestamp, int precisionHigh = 3, int precisionLow = 0, bool isShort = true)
    {
        long[] parts = TimeTranslate(timestamp);
        string text = "";
        for (int i = precisionLow; i < precisionHigh; i++)
            if (!isShort || parts[i] != 0 || text != "") text = $"{parts[i]:00}{Unit(i)}{text}";
        return text;
    }

    /// <param name="timeStamp">In milliseconds.</param>
    /// <param name="dateDev">Stands between year, month and day; null writes the date as the player's language does.</param>
    /// <param name="detail">How many of hour, minute and second follow.</param>
    /// <param name="usedCN">Gives these their unit words.</param>
    public static string FormatTimestamp(
        long timeStamp, string? dateDev = null, int detail = 0, bool usedCN = false, bool notShowYear = false, string dateTimeDev = " ")
    {
        var time = UIHelper.GetUtcDateTime(timeStamp);
        string month = $"{time.Month:00}", day = $"{time.Day:00}";
        string date = (dateDev, notShowYear) switch
        {
            (null, true) => LocalizationMgr.Format("Common_date_short", month, day),
            (null, false) => LocalizationMgr.Format("Common_date_long", time.Year, month, day),
            (_, true) => month + dateDev + day,
            _ => string.Join(dateDev, time.Year, month, day),
        };
        if (detail == 0) return date;

        var fields = new[] { time.Hour, time.Minute, time.Second }.Take(detail);
        string clock = usedCN ? string.Concat(fields.Select((value, i) => value + Unit(2 - i))) : string.Join(" : ", fields);
        return date + dateTimeDev + clock;
    }

    /// <param name="timeStamp">In seconds.</param>
    public static string FormatTimestampYMDHMS(long timeStamp, string dateDev = "-", string timeDev = ":", string dateTimeDev = " ")
    {
        var time = UIHelper.GetUtcDateTime(timeStamp * 1000);
        string date = FormatTimestamp(timeStamp * 1000, dateDev);
        return $"{date}{dateTimeDev}{time.Hour:00} {timeDev} {time.Minute:00} {timeDev} {time.Second:00}";
    }

    /// <summary>The device's clock, in seconds.</summary>
    public static long GetTimeStamp() => (long)Math.Round((Clock.UtcNow - DateTime.UnixEpoch).TotalSeconds);

    /// <summary>When the day of such calls around that second began.</summary>
    public static long GetZeroTime(long timeStamp) => (timeStamp + OfferZone) / Day * Day - OfferZone;

    /// <summary>Digits only: a sign makes it false.</summary>
    public static bool IsInt(string inString) => inString.Trim() is { Length: > 0 } digits && digits.All(char.IsDigit);

    public static string GetColorStr(Color gameColor, string str) =>
        $"<color=#{Hex(gameColor.R)}{Hex(gameColor.G)}{Hex(gameColor.B)}>{str}</color>";

    public static string ZeroFill(int num) => $"{num:00}";

    static string Unit(int index) => LocalizationMgr.Get(unitKeys[index]);

    static string Hex(float share) => $"{(int)MathF.Round(Math.Clamp(share, 0, 1) * 255):X2}";
}
