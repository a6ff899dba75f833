using System.Text;

namespace Skeln.Map;

/// <summary>Reads the map's settings files. Returns the default for missing keys, and throws for invalid numbers and booleans.</summary>
public static class JsonHelper
{
    /// <exception cref="FormatException">The text isn't a JSON object.</exception>
    public static Dictionary<string, object?> ParseObject(ReadOnlySpan<byte> utf8) =>
        MiniJSON.Deserialize(Encoding.UTF8.GetString(utf8)) as Dictionary<string, object?>
            ?? throw new FormatException("It contains no JSON object.");

    public static bool ReadBoolean(IReadOnlyDictionary<string, object?> dict, string name, bool defaultValue) =>
        dict.TryGetValue(name, out object? value) ? Convert.ToBoolean(Plain(name, value)) : defaultValue;

    /// <summary>Rounds to the nearest integer.</summary>
    public static int ReadInt(IReadOnlyDictionary<string, object?> dict, string name, int defaultVal) =>
        dict.TryGetValue(name, out object? value) ? Convert.ToInt32(Plain(name, value)) : defaultVal;

    public static float ReadFloat(IReadOnlyDictionary<string, object?> dict, string name, float defaultVal) =>
        dict.TryGetValue(name, out object? value) ? Convert.ToSingle(Plain(name, value)) : defaultVal;

    /// <summary>Returns null if the value isn't a string.</summary>
    public static string? ReadString(IReadOnlyDictionary<string, object?> dict, string name, string? defaultValue) =>
        dict.TryGetValue(name, out object? value) ? value as string : defaultValue;

    /// <summary>Returns null unless the value is a list that only contains strings.</summary>
    public static List<string>? ReadStringList(IReadOnlyDictionary<string, object?> dict, string name) =>
        dict.GetValueOrDefault(name) is List<object?> list && list.TrueForAll(item => item is string)
            ? list.ConvertAll(item => (string)item!)
            : null;

    /// <summary>Returns the default unless the value is a list of three items, which must be numbers.</summary>
    public static Vector3 ReadVector3(IReadOnlyDictionary<string, object?> dict, string name, Vector3 defaultVal) =>
        dict.GetValueOrDefault(name) is List<object?> { Count: 3 } list
            ? new(Number(list[0]), Number(list[1]), Number(list[2]))
            : defaultVal;

    static float Number(object? value) => Convert.ToSingle(value);

    static object? Plain(string name, object? value)
    {
        if (value is IList or IDictionary) throw new FormatException($"\"{name}\" is neither a number nor a text.");

        return value;
    }
}
