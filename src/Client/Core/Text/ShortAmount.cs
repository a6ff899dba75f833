using System.Globalization;

namespace Public;

/// <summary>
/// A large amount in its unit: 1599 is 1.599 K. All helpers that shorten one in K, M and B begin here, and round in their own way.
/// </summary>
public readonly record struct ShortAmount(decimal Value, string Unit)
{
    public static ShortAmount Of(double amount) => Math.Abs(amount) switch
    {
        >= 1e9 => new((decimal)amount / 1e9m, "B"),
        >= 1e6 => new((decimal)amount / 1e6m, "M"),
        >= 1e3 => new((decimal)amount / 1e3m, "K"),
        _ => new((decimal)amount, ""),
    };

    /// <summary>Reads an amount as a player types it: 1500000, 1,500,000 or 1.5M. Null if it is none.</summary>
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
