using System.Buffers.Text;
using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Skeln;

/// <summary>
/// Reads and writes JSON as plain values: <c>Dictionary&lt;string, object?&gt;</c>, <c>List&lt;object?&gt;</c>, string, bool, null, double
/// for a number with a "." and long for any other. A number that can't be read as its type becomes 0. Thread-safe.
/// </summary>
public static class MiniJSON
{
    /// <summary>Also limits the number of values, since each takes at least one character.</summary>
    const int MaxLength = 100_000;

    /// <summary>Text that is nested more deeply isn't read.</summary>
    public const int MaxDepth = 256;

    /// <summary>Null for empty text, and for text that isn't JSON or is nested too deeply.</summary>
    /// <exception cref="OverflowException">The text is longer than <paramref name="maxCharacters"/>.</exception>
    public static object? Deserialize(string? text, int maxCharacters = MaxLength)
    {
        if (string.IsNullOrEmpty(text)) return null;
        if (text.Length > maxCharacters) throw new OverflowException("Input Json is too long.");

        try
        {
            var reader = new Utf8JsonReader(Encoding.UTF8.GetBytes(text), new JsonReaderOptions { MaxDepth = MaxDepth });
            reader.Read();
            var value = ReadValue(ref reader);
            return reader.Read() ? null : value;
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            return null;
        }
    }

    /// <summary>Writes compact ASCII. Values that JSON can't represent are written as strings.</summary>
    public static string Serialize(object? value) => new StringBuilder().AppendValue(value).ToString();

    /// <summary>The member as text, or "" if the object, the member or its value is missing.</summary>
    public static string SafeGetString(IReadOnlyDictionary<string, object?>? dict, string key) => TextOf(dict?.GetValueOrDefault(key));

    static object? ReadValue(ref Utf8JsonReader reader) => reader.TokenType switch
    {
        JsonTokenType.StartObject => ReadObject(ref reader),
        JsonTokenType.StartArray => ReadArray(ref reader),
        JsonTokenType.String => reader.GetString(),
        JsonTokenType.Number => ReadNumber(reader.ValueSpan),
        JsonTokenType.True => true,
        JsonTokenType.False => false,
        _ => null,
    };

    static Dictionary<string, object?> ReadObject(ref Utf8JsonReader reader)
    {
        Dictionary<string, object?> members = [];
        while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
        {
            string name = reader.GetString()!;
            reader.Read();
            members[name] = ReadValue(ref reader);
        }

        return members;
    }

    static List<object?> ReadArray(ref Utf8JsonReader reader)
    {
        List<object?> items = [];
        while (reader.Read() && reader.TokenType != JsonTokenType.EndArray) items.Add(ReadValue(ref reader));
        return items;
    }

    static object ReadNumber(ReadOnlySpan<byte> digits)
    {
        if (digits.Contains((byte)'.'))
            return Utf8Parser.TryParse(digits, out double real, out _) && double.IsFinite(real) ? real : 0.0;
        return Utf8Parser.TryParse(digits, out long whole, out int used) && used == digits.Length ? whole : 0L;
    }

    static StringBuilder AppendValue(this StringBuilder json, object? value) => value switch
    {
        null => json.Append("null"),
        string text => json.AppendQuoted(text),
        bool flag => json.Append(flag ? "true" : "false"),
        IDictionary members => json.AppendObject(members),
        IList items => json.AppendArray(items),
        sbyte or byte or short or ushort or int or uint or long or ulong or decimal => json.Append(TextOf(value)),
        float real when float.IsFinite(real) => json.Append(TextOf(value)),
        double real when double.IsFinite(real) => json.Append(TextOf(value)),
        _ => json.AppendQuoted(TextOf(value)),
    };

    static StringBuilder AppendObject(this StringBuilder json, IDictionary members)
    {
        json.Append('{');
        string separator = "";
        foreach (DictionaryEntry member in members)
        {
            json.Append(separator).AppendQuoted(TextOf(member.Key)).Append(':').AppendValue(member.Value);
            separator = ",";
        }

        return json.Append('}');
    }

    static StringBuilder AppendArray(this StringBuilder json, IList items)
    {
        json.Append('[');
        for (int i = 0; i < items.Count; i++) json.Append(i > 0 ? "," : "").AppendValue(items[i]);
        return json.Append(']');
    }

    static StringBuilder AppendQuoted(this StringBuilder json, string text)
    {
        json.Append('"');
        foreach (char c in text)
        {
            int escape = "\"\\\b\f\n\r\t".IndexOf(c);
            if (escape >= 0)
                json.Append('\\').Append("\"\\bfnrt"[escape]);
            else if (c is >= ' ' and <= '~')
                json.Append(c);
            else
                json.Append($"\\u{(int)c:x4}");
        }

        return json.Append('"');
    }

    static string TextOf(object? value) => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
}
