namespace Skeln;

/// <summary>Machine translation of players' texts.</summary>
public static class TranslationMgr
{
    const string defaultTranslateLang = "en";

    /// <summary>Target languages by the game's language, as codes of the translation service.</summary>
    static readonly Dictionary<string, string> languageKeyMap = new()
    {
        ["en"] = "en", ["cn"] = "zh_CN", ["zh"] = "zh-TW", ["ar"] = "ar", ["de"] = "de", ["fr"] = "fr", ["jd"] = "en",
        ["jp"] = "en", ["kr"] = "en", ["po"] = "en", ["ru"] = "ru", ["sp"] = "en", ["th"] = "th", ["tr"] = "tr",
    };

    public static List<string> destinationLanguages { get; private set; } = [];
    public static string currentLanguage => GetKey(LocalizationMgr.CurrentLanguage.ToLowerInvariant()) ?? defaultTranslateLang;

    public static void Init() => destinationLanguages = [.. languageKeyMap.Values.Distinct()];

    public static string GetCurrentLanguage() => currentLanguage;
    public static string? GetKey(string code) => languageKeyMap.GetValueOrDefault(code);

    /// <summary>Translates a text into all <see cref="destinationLanguages"/> at once.</summary>
    public static void TranslateMessage(string message, TranslationResponse callback) =>
        TranslationManager.Instance.Request(new() { sourceText = message, destinationLanguages = destinationLanguages }, callback);
}
