namespace UI;

/// <summary>Formats amounts, durations and dates for display. Dates are in UTC.</summary>
public static class UIStringUtils
{
    const int Minute = 60;
    const int Hour = 3600;
    const long Day = TimeSpan.SecondsPerDay;

    /// <summary>
    /// Offset in seconds of the time zone for offers and reminders that are shown once a day. They are due again at midnight in UTC+8,
    /// whereas the server's day is UTC.
    /// </summary>
    const int OfferTimeZone = 8 * Hour;

    static readonly string[] unitKeys = ["Common_unit_second", "Common_unit_minute", "Common_unit_hour", "Common_unit_day"];

    /// <summary>Shortens amounts from 1,000 on, truncating instead of rounding: 1599 becomes "1.5K".</summary>
    public static string ExchangeValue(double amount, int precision = 1)
    {
        if (amount is >= 0 and < 1000 && amount % 1 == 0) return $"{amount}";
        if (amount < 1000) return Math.Round(amount, precision, MidpointRounding.AwayFromZero).ToString($"N{precision}");

        var (value, unit) = ShortAmount.Of(amount);
        return $"{(double)Math.Round(value, precision, MidpointRounding.ToZero)}{unit}";
    }

    /// <summary>Writes the full number: "12,480".</summary>
    public static string ExchangeCostValue(long moneyCount) => PublicFunc.FormatNumberThousands(moneyCount);

    /// <summary>How much of a limit is left, such as "2/5". A 0 is red.</summary>
    public static string FormatRemaining(int left, int limit) => left == 0 ? $"<color=#FE334B>0</color>/{limit}" : $"{left}/{limit}";

    /// <param name="produce">Amount per millisecond.</param>
    public static string GetProduceInfoHour(float produce) => UIHelper.PerHour(ExchangeValue(Math.Round(produce * 1000.0 * Hour, 1)));

    /// <summary>Seconds, minutes, hours and days, in this order.</summary>
    public static long[] TimeTranslate(long time)
    {
        var (days, hours, minutes, seconds) = TimeParts.Of(time);
        return [seconds, minutes, hours, days];
    }

    /// <summary>"01:23:45" or, from one day on, just the number of full days plus one.</summary>
    public static string SecondsToDHMS(long seconds) =>
        seconds >= Day ? $"{seconds / Day + 1}{LocalizationMgr.Get("MENU_unit_time_day")} " : TimeParts.Of(seconds).Clock;

    /// <summary>
    /// Formats the time like a clock, without days. If the hours are hidden, minutes and seconds remain; if only the minutes are, just the
    /// seconds.
    /// </summary>
    public static string SecondsToFormatTime(long secs, bool isHideHour = false, bool isHideMin = false) =>
        isHideHour ? $"{secs % Hour / Minute:00}:{secs % Minute:00}"
        : isHideMin ? $"{secs % Minute:00}"
        : TimeParts.Of(secs % Day).Clock;

    /// <inheritdoc cref="SecondsToFormatTime"/>
    public static string MSToFormateTime(long ms, bool isHideHour = false, bool isHideMin = false) =>
        SecondsToFormatTime(ms / 1000, isHideHour, isHideMin);

    /// <summary>The hours can exceed 24.</summary>
    public static string SecondsToFormatTimeHHMMSS(long secs) => TimeParts.Of(secs).Clock;

    /// <summary>"59:59", then "01:00:00" and so on, with hours that can exceed 24.</summary>
    public static string CommonFormatTime(long ms) =>
        ms / 1000 < Hour ? MSToFormateTime(ms, isHideHour: true) : TimeParts.Of(ms / 1000).Clock;

    /// <summary>
    /// Formats seconds with unit names, such as "01h00m05s". The precisions are unit indexes, starting with seconds; the high one is
    /// exclusive.
    /// </summary>
    /// <param name="isShort">Whether to omit zeros at the end.</param>
    public static string FormatDescTime(long timestamp, int precisionHigh = 3, int precisionLow = 0, bool isShort = true)
    {
        long[] parts = TimeTranslate(timestamp);
        string text = "";
        for (int i = precisionLow; i < precisionHigh; i++)
            if (!isShort || parts[i] != 0 || text != "") text = $"{parts[i]:00}{Unit(i)}{text}";
        return text;
    }

    /// <param name="timeStamp">In milliseconds.</param>
    /// <param name="dateDev">Separates year, month and day. If null, the date is written in the style of the player's language.</param>
    /// <param name="detail">How many of hour, minute and second to add.</param>
    /// <param name="usedCN">Whether to add the names of these units.</param>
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

    /// <summary>Returns the device's time in seconds.</summary>
    public static long GetTimeStamp() => (long)Math.Round((Clock.UtcNow - DateTime.UnixEpoch).TotalSeconds);

    /// <summary>Returns the start of the day, in <see cref="OfferTimeZone"/>, that contains this second.</summary>
    public static long GetZeroTime(long timeStamp) => (timeStamp + OfferTimeZone) / Day * Day - OfferTimeZone;

    /// <summary>Whether the text consists of digits only. Surrounding blanks are allowed, a sign isn't.</summary>
    public static bool IsInt(string inString) => inString.Trim() is { Length: > 0 } digits && digits.All(char.IsDigit);

    public static string GetColorStr(Color gameColor, string str) =>
        $"<color=#{Hex(gameColor.R)}{Hex(gameColor.G)}{Hex(gameColor.B)}>{str}</color>";

    public static string ZeroFill(int num) => $"{num:00}";

    static string Unit(int index) => LocalizationMgr.Get(unitKeys[index]);

    static string Hex(float share) => $"{(int)MathF.Round(Math.Clamp(share, 0, 1) * 255):X2}";
}
