using MainFormats = UI.UIStringUtils;

namespace Dizi;

/// <summary>Keys of settings, and number formats that differ from those elsewhere.</summary>
public static class UIStringUtils
{
    public const string Music_Pre_Key = "Music_Pre_Key", Sfx_Pre_Key = "Sfx_Pre_Key";
    public const string Notification_Pre_Key = "Notification_Pre_Key", Vibrate_Pre_Key = "Vibrate_Pre_Key";

    /// <summary>
    /// Abbreviates an amount. From 1000 on, it is never rounded up to a whole number: 1260 becomes "1.3K", but 1999 becomes "1.9K".
    /// </summary>
    public static string ExchangeValue(double amount, int precision = 1)
    {
        if (amount < 1000) return MainFormats.ExchangeValue(amount, precision);

        var (exact, unit) = ShortAmount.Of(amount);
        decimal lastDigit = 1m / (decimal)Math.Pow(10, precision);
        decimal highest = Math.Floor(exact) + 1 - lastDigit;
        decimal rounded = Math.Round(exact, precision, MidpointRounding.AwayFromZero);
        return $"{(double)Math.Min(rounded, highest)}{unit}";
    }

    /// <summary>
    /// Formats a time as hours, which can exceed 24, and minutes. If the hours are 0, they are only shown for a precision of 2 or more.
    /// </summary>
    /// <param name="precision">-1 for hours, minutes and seconds.</param>
    public static string FormatStdTime(long seconds, int precision)
    {
        if (precision == -1) return MainFormats.SecondsToFormatTimeHHMMSS(seconds);

        var (hours, minutes) = Math.DivRem(seconds / 60, 60);
        return hours > 0 || precision >= 2 ? $"{hours:00}:{minutes:00}" : $"{minutes:00}";
    }
}
