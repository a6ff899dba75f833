using System.Text.Json;

namespace Skeln;

/// <summary>Reads JSON arrays, but keeps numbers and booleans as strings.</summary>
public static class MiniJSON_StringDic
{
    const int MAX_JSON_LENGTH = 100_000;

    /// <summary>Returns lists, dictionaries, strings and nulls; null if the text is invalid or doesn't begin with "[".</summary>
    /// <exception cref="OverflowException">The text has more than 100,000 characters.</exception>
    public static List<object?>? ToStringDic(string? json)
    {
        if (json?.Length > MAX_JSON_LENGTH) throw new OverflowException("Input Json is too long.");
        if (json is not ['[', ..]) return null;

        try
        {
            using var document = JsonDocument.Parse(json, new() { AllowTrailingCommas = true });
            return (List<object?>?)ValueOf(document.RootElement);
        }
        catch (Exception fault) when (fault is JsonException or InvalidOperationException)
        {
            return null;
        }
    }

    public static string Serialize(object? value) => MiniJSON.Serialize(value);

    public static string SafeGetString(IReadOnlyDictionary<string, string>? dict, string key) => dict?.GetValueOrDefault(key) ?? "";

    static object? ValueOf(JsonElement element) => element.ValueKind switch
    {
        JsonValueKind.Array => element.EnumerateArray().Select(ValueOf).ToList(),
        JsonValueKind.Object =>
            element.EnumerateObject().GroupBy(member => member.Name).ToDictionary(same => same.Key, same => ValueOf(same.Last().Value)),
        JsonValueKind.Null => null,
        _ => element.ToString(),
    };
}
