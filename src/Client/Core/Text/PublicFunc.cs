namespace Public;

/// <summary>Formats numbers for the player, and finds amounts in lists.</summary>
public static partial class PublicFunc
{
    /// <summary>Adds thousands separators: 12,480.</summary>
    public static string FormatNumberThousands(long num) => num.ToString("N0");
    public static string FormatNumberThousandsInteger(long num) => FormatNumberThousands(num);

    /// <summary>Adds separators to short numbers and a unit to longer ones (12.4K). Plain digits if the language has no units.</summary>
    public static string FormatNumber(long num, int precision = 1)
    {
        string plain = Plain(num);
        if (!NumberUnit.ByLanguage.TryGetValue(LocalizationMgr.CurrentLanguage, out var units)) return plain;

        return plain.Length < units[0].Digits ? FormatNumberThousands(num) : ParseIntUnit(num, precision);
    }

    /// <summary>Shortens a number with a unit of the current language, or else with the English one: 1.2K, 23.5万.</summary>
    public static string ParseIntUnit(long val, int precision = 1)
    {
        string plain = Plain(val);
        var units = NumberUnit.ByLanguage.GetValueOrDefault(LocalizationMgr.CurrentLanguage) ?? NumberUnit.ByLanguage["en"];
        if (NumberUnit.Largest(units, plain.Length) is not { } unit) return plain;

        float amount = (float)(val / unit.Size);
        string digits = amount >= 1000 ? Plain((long)amount) : Round(amount, precision).ToString($"N{precision}");
        return digits + unit.Word;
    }

    /// <summary>Rounds halves away from zero.</summary>
    public static double Round(double num, int precision) => Math.Round(num, precision, MidpointRounding.AwayFromZero);

    static string Plain(long number) => number.ToString();
}
