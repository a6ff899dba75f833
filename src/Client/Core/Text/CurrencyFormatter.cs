using System.Diagnostics.CodeAnalysis;

namespace Skeln;

/// <summary>How prices are written; {0} is the amount.</summary>
public static class CurrencyFormatter
{
    public const string USD = "US${0}", HKD = "HK${0}", AUD = "AU${0}", CAD = "CA${0}", NZD = "NZ${0}", SGD = "SG${0}", TWD = "TW${0}";
    public const string DKK = "DK kr{0}";
    public const string ISK = "IS kr{0}";
    public const string NOK = "NO kr{0}";
    public const string SEK = "SE kr{0}";
    public const string EUR = "€{0}", GBP = "£{0}", CHF = "Fr{0}", CNY = "CN¥{0}", RUB = "RU₽{0}";

    static readonly Dictionary<string, string> formatters = new()
    {
        ["usd"] = USD, ["hkd"] = HKD, ["aud"] = AUD, ["cad"] = CAD, ["nzd"] = NZD, ["sgd"] = SGD, ["twd"] = TWD,
        ["dkk"] = DKK, ["isk"] = ISK, ["nok"] = NOK, ["sek"] = SEK,
        ["eur"] = EUR, ["gbp"] = GBP, ["chf"] = CHF, ["cny"] = CNY, ["rub"] = RUB,
    };

    /// <param name="currencyCode">In small letters.</param>
    public static bool TryGetCurrencyFormatter(string currencyCode, [NotNullWhen(true)] out string? formatter) =>
        formatters.TryGetValue(currencyCode, out formatter);
}
