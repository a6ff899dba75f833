namespace Public;

/// <summary>Numbers as the player sees them, and look-ups in lists of amounts.</summary>
public static partial class PublicFunc
{
    /// <summary>12,480</summary>
    public static string FormatNumberThousands(long num) => num.ToString("N0");
    public static string FormatNumberThousandsInteger(long num) => FormatNumberThousands(num);

    /// <summary>Grouped while it is short, then with a unit: 999, 12.35K. A language without units shows the plain digits.</summary>
    public static string FormatNumber(long num, int precision = 1)
    {
        string plain = Plain(num);
        if (!NumberUnit.ByLanguage.TryGetValue(LocalizationMgr.CurrentLanguage, out var units)) return plain;

        return plain.Length < units[0].Digits ? FormatNumberThousands(num) : ParseIntUnit(num, precision);
    }

    /// <summary>Shortens a number by the current language's word for its size, or the English one: 1.2K, 23.5万.</summary>
    public static string ParseIntUnit(long val, int precision = 1)
    {
        string plain = Plain(val);
        var units = NumberUnit.ByLanguage.GetValueOrDefault(LocalizationMgr.CurrentLanguage) ?? NumberUnit.ByLanguage["en"];
        if (NumberUnit.Largest(units, plain.Length) is not { } unit) return plain;

        float amount = (float)(val / unit.Size);
        string digits = amount >= 1000 ? Plain((long)amount) : Round(amount, precision).ToString($"N{precision}");
        return digits + unit.Word;
    }

    /// <summary>Halves go away from zero.</summary>
    public static double Round(double num, int precision) => Math.Round(num, precision, MidpointRounding.AwayFromZero);

    static string Plain(long number) => number.ToString();
}
