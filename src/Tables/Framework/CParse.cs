using System.Globalization;
using System.Text;
using System.Text.Json;
using JsonObject = System.Collections.Generic.IReadOnlyDictionary<string, object?>;

namespace Cfg.H;

/// <summary>
/// Converts the text of a cell, or a value in a JSON object, to a typed value. Missing input and invalid syntax result in 0, false, an
/// empty string or an empty list. A <see cref="FormatException"/> is only thrown for a JSON null instead of a scalar, and for invalid
/// elements in <see cref="ReadArrInt"/>.
/// </summary>
public static class CParse
{
    public const string EMPTY_JSON_ARRAY = "[]";
    public static readonly char[] DataDelimiters = ['\t'];

    const NumberStyles FloatSyntax = NumberStyles.Float | NumberStyles.AllowThousands;
    static readonly CultureInfo invariant = CultureInfo.InvariantCulture;

    /// <summary>Truncates fractions.</summary>
    public static int ReadInteger(string? s) => int.TryParse(s, invariant, out int value) ? value : (int)ReadDouble(s);

    /// <inheritdoc cref="ReadInteger(string)"/>
    public static long ReadLong(string? s) => long.TryParse(s, invariant, out long value) ? value : (long)ReadDouble(s);

    public static float ReadFloat(string? s) => float.TryParse(s, FloatSyntax, invariant, out float value) ? value : 0;
    public static double ReadDouble(string? s) => double.TryParse(s, FloatSyntax, invariant, out double value) ? value : 0;

    /// <summary>Only accepts the word "true", not the digit 1.</summary>
    public static bool ReadBoolean(string? s) => bool.TryParse(s, out bool value) && value;

    public static string ReadString(object? o) => Convert.ToString(o ?? throw new FormatException("null has no text"), invariant)!;

    /// <summary>Returns the number formed by up to <paramref name="len"/> digits, starting at <paramref name="idx"/>.</summary>
    public static int ReadIntegerAlt(string? s, int idx, int len)
    {
        if (s == null || idx >= s.Length || len <= 0) return 0;

        int count = Math.Min(len, s.Length - idx);
        return LeadingDigits(Encoding.UTF8.GetBytes(s, idx, count));
    }

    /// <summary>Returns scalars as strings. The result is null for "[]" and for anything that isn't an array.</summary>
    public static List<object?>? ReadArr(string? s) => s == EMPTY_JSON_ARRAY ? null : ReadJson(s, scalarsAsText: true) as List<object?>;

    public static List<int> ReadArrInt(string? s) => Each(ReadArr(s), StrictInteger);
    public static List<float> ReadArrFloat(string? s) => Each(ReadArr(s), ToFloat);
    public static List<string> ReadArrString(string? s) => Each(ReadArr(s), ReadString);
    public static List<T> ReadArr<T>(string? s) where T : ICC, new() => Each(ReadArr(s), ToRecord<T>);

    /// <summary>Returns numbers as long or double. The result is null if the text isn't an object.</summary>
    public static Dictionary<string, object?>? ReadMap(string? s) => ReadJson(s, scalarsAsText: false) as Dictionary<string, object?>;

    public static T ReadMap<T>(string? s) where T : ICC, new() => ToRecord<T>(ReadMap(s));

    public static string ReadString(JsonObject? o, string key) =>
        o != null && o.TryGetValue(key, out object? value) ? ReadString(value) : "";
    public static int ReadInteger(JsonObject? o, string key) => ReadInteger(ReadString(o, key));
    public static long ReadLong(JsonObject? o, string key) => ReadLong(ReadString(o, key));
    public static float ReadFloat(JsonObject? o, string key) => ReadFloat(ReadString(o, key));
    public static double ReadDouble(JsonObject? o, string key) => ReadDouble(ReadString(o, key));
    public static bool ReadBoolean(JsonObject? o, string key) => ReadBoolean(ReadString(o, key));
    public static List<int> ReadArrayI(JsonObject? o, string key) => Each(ListAt(o, key), item => ReadInteger(ReadString(item)));
    public static List<float> ReadArrayF(JsonObject? o, string key) => Each(ListAt(o, key), ToFloat);
    public static List<string> ReadArrayS(JsonObject? o, string key) => Each(ListAt(o, key), ReadString);
    public static List<T> ReadArray<T>(JsonObject? o, string key) where T : ICC, new() => Each(ListAt(o, key), ToRecord<T>);

    /// <summary>Only returns null if the object or the key is missing.</summary>
    public static T? ReadObject<T>(JsonObject? o, string key) where T : class, ICC, new() =>
        o != null && o.TryGetValue(key, out object? value) ? ToRecord<T>(value) : null;

    public static Dictionary<string, T> ReadDictionary<T>(object? o) where T : ICC, new() =>
        (o as JsonObject)?.ToDictionary(entry => entry.Key, entry => ToRecord<T>(entry.Value)) ?? [];

    internal static bool IsNumber(string text) => double.TryParse(text, FloatSyntax, invariant, out _);

    internal static List<T> Each<T>(List<object?>? items, Converter<object?, T> read) => items?.ConvertAll(read) ?? [];

    internal static float ToFloat(object? item) => ReadFloat(ReadString(item));

    internal static int StrictInteger(object? item) =>
        int.TryParse(ReadString(item), invariant, out int value) ? value : throw new FormatException($"{item} isn't an integer");

    internal static T ToRecord<T>(object? item) where T : ICC, new()
    {
        var record = new T();
        record.Initialize(item as JsonObject);
        return record;
    }

    internal static int LeadingDigits(ReadOnlySpan<byte> utf8)
    {
        int value = 0;
        for (int i = 0; i < utf8.Length && char.IsAsciiDigit((char)utf8[i]); i++)
            value = value * 10 + utf8[i] - '0';
        return value;
    }

    static List<object?>? ListAt(JsonObject? o, string key) => o?.GetValueOrDefault(key) as List<object?>;

    static object? ReadJson(string? text, bool scalarsAsText)
    {
        if (string.IsNullOrEmpty(text)) return null;
        try
        {
            using var document = JsonDocument.Parse(text, new() { AllowTrailingCommas = true });
            return ToValue(document.RootElement, scalarsAsText);
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            return null;
        }
    }

    static object? ToValue(JsonElement json, bool scalarsAsText) => json.ValueKind switch
    {
        JsonValueKind.Null => null,
        JsonValueKind.Array => json.EnumerateArray().Select(item => ToValue(item, scalarsAsText)).ToList(),
        JsonValueKind.Object => ToMap(json, scalarsAsText),
        JsonValueKind.Number when !scalarsAsText => json.TryGetInt64(out long whole) ? whole : (object)json.GetDouble(),
        JsonValueKind.True or JsonValueKind.False when !scalarsAsText => json.GetBoolean(),
        _ => json.ToString(),
    };

    static Dictionary<string, object?> ToMap(JsonElement json, bool scalarsAsText)
    {
        Dictionary<string, object?> map = [];
        foreach (var entry in json.EnumerateObject()) map[entry.Name] = ToValue(entry.Value, scalarsAsText);
        return map;
    }
}
