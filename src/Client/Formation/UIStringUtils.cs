namespace Dizi;

[Later("Formation")]
public static class UIStringUtils
{
    /// <summary>A short form of an amount, cut off and not rounded: 1599 is "1.5K".</summary>
    public static string ExchangeValue(double amount, int precision = 1)
    {
        if (amount < 1000) return amount % 1 == 0 ? $"{amount}" : amount.ToString($"N{precision}");

        var (size, unit) = amount < 1e6 ? (1e3m, "K") : amount < 1e9 ? (1e6m, "M") : (1e9m, "B");
        return $"{(double)Math.Round((decimal)amount / size, precision, MidpointRounding.ToZero)}{unit}";
    }
}
