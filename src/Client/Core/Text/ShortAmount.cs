using System.Globalization;

namespace Public;

/// <summary>An amount with its unit (K, M or B in every language), not rounded: 1599 is 1.599 K. Below 1000, the unit is empty.</summary>
public readonly record struct ShortAmount(decimal Value, string Unit)
{
    public static ShortAmount Of(double amount) => Math.Abs(amount) switch
    {
        >= 1e9 => new((decimal)amount / 1e9m, "B"),
        >= 1e6 => new((decimal)amount / 1e6m, "M"),
        >= 1e3 => new((decimal)amount / 1e3m, "K"),
        _ => new((decimal)amount, ""),
    };

    /// <summary>Parses an amount typed by the player, such as 1500000, 1,500,000 or 1.5M. Returns null if it is invalid.</summary>
    public static long? Read(string text)
    {
        text = text.Trim();
        decimal unit = text.ToUpperInvariant() switch
        {
            [.., 'B'] => 1e9m,
            [.., 'M'] => 1e6m,
            [.., 'K'] => 1e3m,
            _ => 1,
        };
        var (digits, style) = unit > 1 ? (text[..^1], NumberStyles.AllowDecimalPoint) : (text, NumberStyles.AllowThousands);
        return decimal.TryParse(digits, style, CultureInfo.InvariantCulture, out decimal amount) && amount * unit <= long.MaxValue
            ? (long)(amount * unit)
            : null;
    }
}
