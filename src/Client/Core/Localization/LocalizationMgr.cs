using System.Diagnostics.CodeAnalysis;

namespace Skeln.Localization;

/// <summary>
/// Texts in the player's language, by key. A key may be given with or without its "LC_"; one that has no text is shown as it is.
/// Where a language can be named, none means the current one. Each table is read at its first use.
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

    /// <summary>"cn" is Simplified Chinese, "zh" the traditional form.</summary>
    public static IReadOnlyList<string> Languages => languages;

    public static string CurrentLanguage { get; set; } = LL_DEFAULT;

    /// <summary>Where <see cref="CurrentLanguage"/> stands in <see cref="Languages"/>.</summary>
    public static int LanguageID => Array.IndexOf(languages, CurrentLanguage);

    /// <summary>The code at <see cref="LanguageID"/> in capitals, or "".</summary>
    public static string Language => Languages.ElementAtOrDefault(LanguageID)?.ToUpperInvariant() ?? "";

    /// <summary>Makes every look-up give its key, for translators.</summary>
    public static bool ShowLCKey { get; set; }

    /// <summary>Takes the language that the player chose last.</summary>
    /// <param name="update">Reads its table again if it is loaded.</param>
    public static void Init(string? path = null, bool update = false)
    {
        llAssetsPath = string.IsNullOrEmpty(path) ? LL_DEFAULT_ASSERT_PATH : path;
        ShowLCKey = false;
        CurrentLanguage = KeyStore.Has(LL_PLAYERPREFS_KEY) ? KeyStore.GetString(LL_PLAYERPREFS_KEY) : LL_DEFAULT;
        Load(CurrentLanguage, update);
    }

    /// <summary>Remembers the choice. Texts that are already shown stay as they are.</summary>
    public static void SetLocalizationLanguage(string language)
    {
        KeyStore.Set(LL_PLAYERPREFS_KEY, language);
        KeyStore.Save();
        CurrentLanguage = language;
    }

    /// <param name="isAddPrefix">False finds only keys that bring their "LC_" along.</param>
    [return: NotNullIfNotNull(nameof(key))]
    public static string? Get(string? key, string? language = null, bool isAddPrefix = true)
    {
        if (string.IsNullOrEmpty(key) || ShowLCKey) return key;

        string? text = Load(language).Find(key, isAddPrefix);
        return string.IsNullOrEmpty(text) ? key : text;
    }

    [return: NotNullIfNotNull(nameof(key))]
    public static string? GetUIString(string? key, string? language = null) => Get(key, language);

    /// <summary>The text with its {0}, {1} … filled. If they don't fit the arguments, that is logged and the key is shown.</summary>
    public static string Format(string? key, params object?[] args)
    {
        if (!string.IsNullOrEmpty(key)) return Fill(key, Get(key), args);

        D.Error("The key is null or empty. Localization:Format");
        return "";
    }

    /// <summary>The same as <see cref="Format"/>, but an empty key is no error.</summary>
    public static string MailFormat(string? key, string[] args, bool isAddPrefix = true) =>
        string.IsNullOrEmpty(key) ? "" : Fill(key, Get(key, null, isAddPrefix), args);

    /// <summary>Shows the text, if <paramref name="kind"/> is "lc".</summary>
    public static void Set(Text widget, string kind, string key, string? language = null, bool isAddPrefix = true)
    {
        if (kind == "lc") widget.Value = Get(key, language, isAddPrefix);
    }

    /// <summary>Renders what the server sends as a text: a key with its "LC_", a structured text, or plain words.</summary>
    public static string Parse(string source, string? language = null) =>
        source.StartsWith(TextTable.Prefix, StringComparison.Ordinal) ? Get(source, language) : LocalizationParse.Parse(source, language);

    /// <summary>Always in the current language.</summary>
    public static string GetText(string key, int languageIndex = -1) => Parse(key);

    /// <summary>The key needs its "LC_".</summary>
    public static bool HasKeyByStrIndex(string key, string? language) => Load(language).Find(key, addPrefix: false) != null;

    /// <summary>The key needs its "LC_". An index below 1 or past the list means <see cref="LanguageID"/>.</summary>
    public static bool HasKey(string key, int index = -1)
    {
        if (index < 1 || index >= Languages.Count) index = LanguageID;
        if (Languages.ElementAtOrDefault(index) is { } language) return HasKeyByStrIndex(key, language);

        D.Error("Languages index out range by key={0}, LanguageID={1},", key, LanguageID);
        return false;
    }

    /// <summary>Each key comes with its "LC_".</summary>
    public static List<string> GetAllLocaleKeys(string? language) => [.. Load(language).Keys];

    public static string GetLanguageFileName(string language) => $"Assets/{llAssetsPath}{language}.tsv";

    /// <summary>A missing file is logged once and leaves the language without texts.</summary>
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

    /// <summary>Drops the tables, so that the next look-ups read the files again.</summary>
    public static void Realse() => localizationDic.Clear();

    /// <summary>Each name can be registered once.</summary>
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
