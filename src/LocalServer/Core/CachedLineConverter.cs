using System.Runtime.CompilerServices;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace LocalServer;

/// <summary>
/// Writes each object on its own line and caches that line for the next save. Players have hundreds of letters, and hardly any of them
/// change between two saves.
/// </summary>
/// <param name="contentOf">
/// Returns the bytes that are compared to detect a change. This must be faster than writing the line. Null for objects that never change.
/// </param>
sealed class CachedLineConverter<T>(Func<T, byte[]>? contentOf = null) : JsonConverter<T> where T : class
{
    readonly ConditionalWeakTable<T, Line> lines = [];

    public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        JsonSerializer.Deserialize<T>(ref reader, SaveFormat.SingleLineJson)!;

    public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options)
    {
        byte[] content = contentOf?.Invoke(value) ?? [];
        if (!lines.TryGetValue(value, out var line) || !content.AsSpan().SequenceEqual(line.Content))
        {
            line = new(content, JsonSerializer.SerializeToUtf8Bytes(value, SaveFormat.SingleLineJson));
            lines.AddOrUpdate(value, line);
        }

        writer.WriteRawValue(line.Text, skipInputValidation: true);
    }

    sealed record Line(byte[] Content, byte[] Text);
}
