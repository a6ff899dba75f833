using System.Diagnostics.CodeAnalysis;

namespace Skeln.Localization;

/// <summary>
/// Texts in the player's language, by key. The "LC_" prefix of a key is optional; a key without a text is returned unchanged.
/// If a language parameter is omitted, the current language is used. Tables are loaded when needed.
/// </summary>
public static class LocalizationMgr
{
    public const string LL_DEFAULT = "en";
    public const string LL_PLAYERPREFS_KEY = "LOCALIZATION_LANGUAGE_PLAYER_SETTING";
    const string LL_DEFAULT_ASSERT_PATH = "Res/i18n/";

    static readonly string[] languages =
        ["en", "cn", "ar", "de", "fr", "jd", "jp", "kr", "po", "ru", "sp", "th", "tr", "zh", "ms", "id", "pl"];

    static readonly Dictionary<string, TextTable> localizationDic = [];
    static string llAssetsPath = LL_DEFAULT_ASSERT_PATH;

    /// <summary>"cn" is Simplified Chinese and "zh" is Traditional Chinese.</summary>
    public static IReadOnlyList<string> Languages => languages;

    public static string CurrentLanguage { get; set; } = LL_DEFAULT;

    /// <summary>Index of <see cref="CurrentLanguage"/> in <see cref="Languages"/>.</summary>
    public static int LanguageID => Array.IndexOf(languages, CurrentLanguage);

    /// <summary>The current language code in upper case, or "" if it is unknown.</summary>
    public static string Language => Languages.ElementAtOrDefault(LanguageID)?.ToUpperInvariant() ?? "";

    /// <summary>Whether to return the keys instead of their texts.</summary>
    public static bool ShowLCKey { get; set; }

    /// <summary>Loads the language that the player chose last.</summary>
    /// <param name="update">Whether to reload its table if it is already loaded.</param>
    public static void Init(string? path = null, bool update = false)
    {
        llAssetsPath = string.IsNullOrEmpty(path) ? LL_DEFAULT_ASSERT_PATH : path;
        ShowLCKey = false;
        CurrentLanguage = KeyStore.Has(LL_PLAYERPREFS_KEY) ? KeyStore.GetString(LL_PLAYERPREFS_KEY) : LL_DEFAULT;
        Load(CurrentLanguage, update);
    }

    /// <summary>Saves the choice. Texts that are already on the screen aren't updated.</summary>
    public static void SetLocalizationLanguage(string language)
    {
        KeyStore.Set(LL_PLAYERPREFS_KEY, language);
        KeyStore.Save();
        CurrentLanguage = language;
    }

    /// <param name="isAddPrefix">If false, the key must already have its "LC_" prefix.</param>
    [return: NotNullIfNotNull(nameof(key))]
    public static string? Get(string? key, string? language = null, bool isAddPrefix = true)
    {
        if (string.IsNullOrEmpty(key) || ShowLCKey) return key;

        string? text = Load(language).Find(key, isAddPrefix);
        return string.IsNullOrEmpty(text) ? key : text;
    }

    [return: NotNullIfNotNull(nameof(key))]
    public static string? GetUIString(string? key, string? language = null) => Get(key, language);

    /// <summary>Fills in the placeholders of a text. If there are too few arguments, logs an error and returns the key.</summary>
    public static string Format(string? key, params object?[] args)
    {
        if (!string.IsNullOrEmpty(key)) return Fill(key, Get(key), args);

        D.Error("The key is null or empty. Localization:Format");
        return "";
    }

    /// <summary>Same as <see cref="Format"/>, but an empty key isn't an error.</summary>
    public static string MailFormat(string? key, string[] args, bool isAddPrefix = true) =>
        string.IsNullOrEmpty(key) ? "" : Fill(key, Get(key, null, isAddPrefix), args);

    /// <summary>Shows the text if <paramref name="kind"/> is "lc"; otherwise does nothing.</summary>
    public static void Set(Text widget, string kind, string key, string? language = null, bool isAddPrefix = true)
    {
        if (kind == "lc") widget.Value = Get(key, language, isAddPrefix);
    }

    /// <summary>Renders a text from the server, which can be a key with "LC_" prefix, a structured text or plain text.</summary>
    public static string Parse(string source, string? language = null) =>
        source.StartsWith(TextTable.Prefix, StringComparison.Ordinal) ? Get(source, language) : LocalizationParse.Parse(source, language);

    /// <summary>Always uses the current language.</summary>
    public static string GetText(string key, int languageIndex = -1) => Parse(key);

    /// <summary>The key must have its "LC_" prefix.</summary>
    public static bool HasKeyByStrIndex(string key, string? language) => Load(language).Find(key, addPrefix: false) != null;

    /// <summary>The key must have its "LC_" prefix. An index out of range or below 1 means the current language.</summary>
    public static bool HasKey(string key, int index = -1)
    {
        if (index < 1 || index >= Languages.Count) index = LanguageID;
        if (Languages.ElementAtOrDefault(index) is { } language) return HasKeyByStrIndex(key, language);

        D.Error("Languages index out range by key={0}, LanguageID={1},", key, LanguageID);
        return false;
    }

    /// <summary>Returns all keys with their "LC_" prefix.</summary>
    public static List<string> GetAllLocaleKeys(string? language) => [.. Load(language).Keys];

    public static string GetLanguageFileName(string language) => $"Assets/{llAssetsPath}{language}.tsv";

    /// <summary>If the file is missing, the table is empty.</summary>
    public static TextTable Load(string? language, bool update = false)
    {
        if (string.IsNullOrEmpty(language)) language = CurrentLanguage;
        if (!update && localizationDic.TryGetValue(language, out var loaded)) return loaded;

        var table = new TextTable();
        localizationDic[language] = table;
        string path = GetLanguageFileName(language);
        using var stream = ResourceMgr.LoadTextStream(path);
        if (stream == null)
            D.Error($" Load Language Failure Path {path}  language {language}");
        else
            table.Read(stream);
        ResourceMgr.UnloadText(path);
        return table;
    }

    /// <summary>Unloads all tables. They are reloaded when needed.</summary>
    public static void Realse() => localizationDic.Clear();

    /// <summary>Has no effect, since no type of text calls these functions. Each name can only be registered once.</summary>
    public static void RegisterFunction(string? name, Func<List<string>>? provider)
    {
        if (!string.IsNullOrEmpty(name) && provider != null)
            LocalizationParse.mFunctionDic.Add(name, provider);
    }

    static string Fill(string key, string text, object?[] args)
    {
        try
        {
            return string.Format(text, args);
        }
        catch (FormatException e)
        {
            D.Error("Failed format. key:{0}, args.Length = {1}. {2}", key, args.Length, e.Message);
            return key;
        }
    }
}
