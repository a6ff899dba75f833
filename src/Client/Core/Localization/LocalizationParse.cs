using Json = System.Collections.Generic.Dictionary<string, object?>;

namespace Skeln.Localization;

/// <summary>
/// Renders structured texts from the server. These are JSON objects whose "typ" specifies their contents, such as
/// <c>{"typ":"lc","txt":"Open_hq","args":[{"typ":"int","val":12}]}</c>.
/// </summary>
static class LocalizationParse
{
    const int MaxPrecision = 99;

    public static readonly Dictionary<string, Func<List<string>>> mFunctionDic = [];

    /// <summary>Returns the source unchanged if it can't be rendered, and "" if a type in it is empty or not a string.</summary>
    /// <param name="language">Language of the texts. Numbers are always formatted for the current one.</param>
    public static string Parse(string source, string? language)
    {
        if (!source.AsSpan().TrimStart().StartsWith('{')) return source;

        try
        {
            return MiniJSON.Deserialize(source) is Json text ? Render(text, language) ?? "" : source;
        }
        catch (Exception e) when (e is FormatException or OverflowException or InvalidCastException or KeyNotFoundException)
        {
            return source;
        }
    }

    /// <summary>Returns null if the type is empty or not a string.</summary>
    static string? Render(Json text, string? language) => text["typ"] switch
    {
        not string or "" => null,
        "lc" => FormatLocalized(text, language),
        "plain" or "var" => Words(text, "txt"),
        "int" => GroupDigits(ReadInteger(text).ToString()),
        "float" => GroupDigits(Fixed(ReadFloat(text), text)),
        "percent" => Fixed(ReadFloat(text) * 100, text) + (LocalizationMgr.CurrentLanguage is "en" or "cn" ? "%" : ""),
        "int_unit" => FormatWithUnit(ReadInteger(text), text),
        "int_no_comma" => Words(text, "val"),
        "float_no_comma" => Fixed(ReadInteger(text) / 10000.0, text), // sent as ten-thousandths
        var other => throw new FormatException($"There is no text type \"{other}\"."),
    };

    static string FormatLocalized(Json text, string? language)
    {
        string pattern = LocalizationMgr.Get(Words(text, "txt"), language);
        if (text.GetValueOrDefault("args") is not { } args) return pattern;

        var structured = ((List<object?>)args).Select(arg => arg as Json ?? throw new FormatException());
        string?[] values = [.. structured.Select(arg => Render(arg, language))];
        return values.Contains(null) ? "" : string.Format(pattern, values);
    }

    static string GroupDigits(string number)
    {
        var (size, separator) = LocalizationMgr.CurrentLanguage switch
        {
            "en" => (3, ","),
            "cn" => (4, " "),
            _ => (0, ""),
        };
        if (size == 0) return number;

        int firstDigit = number.StartsWith('-') ? 1 : 0;
        int point = number.IndexOf('.');
        int end = point >= 0 ? point : number.Length;
        for (int i = end - size; i > firstDigit; i -= size) number = number.Insert(i, separator);
        return number;
    }

    static string FormatWithUnit(long value, Json text)
    {
        // Exactly 1000 still counts as three digits: it stays "1000", whereas 1001 becomes "1 K".
        int digits = 1;
        for (float rest = value / 10f; rest > 1; rest /= 10) digits++;

        return NumberUnit.Largest(NumberUnit.ByLanguage[LocalizationMgr.CurrentLanguage], digits) is { } unit
            ? $"{Fixed(value / unit.Size, text)} {unit.Word}"
            : Fixed(value, text);
    }

    static string Fixed(double value, Json text)
    {
        int precision = Convert.ToInt32(Member(text, "precision"));
        if (precision is < 0 or > MaxPrecision) throw new FormatException("The precision is out of range.");

        return value.ToString($"F{precision}");
    }

    static long ReadInteger(Json text) => Convert.ToInt64(Member(text, "val"));
    static float ReadFloat(Json text) => Convert.ToSingle(Member(text, "val"));
    static string Words(Json text, string name) => Convert.ToString(Member(text, name))!;
    static object Member(Json text, string name) => text[name] ?? throw new FormatException($"\"{name}\" has no value.");
}
