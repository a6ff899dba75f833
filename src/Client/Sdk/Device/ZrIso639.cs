namespace Plorn;

/// <summary>Languages supported by the platform, by their two-letter codes.</summary>
public static class ZrIso639
{
    const string Fallback = "en";

    static readonly HashSet<string> codes =
    [
        "af", "ar", "be", "bg", "ca", "cs", "da", "de", "el", "en", "es", "et", "eu", "fi", "fo", "fr", "he", "hu", "id", "is", "it", "ja",
        "ko", "lt", "lv", "nl", "no", "pl", "pt", "ro", "ru", "sh", "sk", "sl", "sv", "th", "tr", "uk", "vi", "zh",
    ];

    /// <param name="language">The system's name for the language, such as "nb-NO".</param>
    public static string CodeOf(string language) => language.Split('-')[0] switch
    {
        "nb" or "nn" => "no",
        "sr" or "hr" or "bs" => "sh",
        var code => codes.Contains(code) ? code : Fallback,
    };
}
