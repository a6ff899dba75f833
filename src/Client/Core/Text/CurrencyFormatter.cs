using System.Diagnostics.CodeAnalysis;

namespace Skeln;

/// <summary>Price formats by currency. {0} is the amount.</summary>
public static class CurrencyFormatter
{
    public const string USD = "US${0}";
    public const string HKD = "HK${0}";
    public const string AUD = "AU${0}";
    public const string CAD = "CA${0}";
    public const string NZD = "NZ${0}";
    public const string SGD = "SG${0}";
    public const string TWD = "TW${0}";
    public const string DKK = "DK kr{0}";
    public const string ISK = "IS kr{0}";
    public const string NOK = "NO kr{0}";
    public const string SEK = "SE kr{0}";
    public const string EUR = "€{0}";
    public const string GBP = "£{0}";
    public const string CHF = "Fr{0}";
    public const string CNY = "CN¥{0}";
    public const string RUB = "RU₽{0}";

    static readonly Dictionary<string, string> formatters = new()
    {
        ["usd"] = USD, ["hkd"] = HKD, ["aud"] = AUD, ["cad"] = CAD, ["nzd"] = NZD, ["sgd"] = SGD, ["twd"] = TWD,
        ["dkk"] = DKK, ["isk"] = ISK, ["nok"] = NOK, ["sek"] = SEK,
        ["eur"] = EUR, ["gbp"] = GBP, ["chf"] = CHF, ["cny"] = CNY, ["rub"] = RUB,
    };

    /// <param name="currencyCode">In lower case.</param>
    public static bool TryGetCurrencyFormatter(string currencyCode, [NotNullWhen(true)] out string? formatter) =>
        formatters.TryGetValue(currencyCode, out formatter);
}
