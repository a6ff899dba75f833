using System.Runtime.CompilerServices;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace LocalServer;

/// <summary>
/// Writes each thing on a line of its own, and keeps the line for the next save. Players have hundreds of letters, of which hardly one
/// changes in between.
/// </summary>
/// <param name="contentOf">
/// What is compared to see whether a thing has changed. It takes less time than writing its line. Null for things that never change.
/// </param>
sealed class KnownLines<T>(Func<T, byte[]>? contentOf = null) : JsonConverter<T> where T : class
{
    readonly ConditionalWeakTable<T, Line> lines = [];

    public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        JsonSerializer.Deserialize<T>(ref reader, SaveFormat.OnOneLine)!;

    public override void Write(Utf8JsonWriter writer, T thing, JsonSerializerOptions options)
    {
        byte[] content = contentOf?.Invoke(thing) ?? [];
        if (!lines.TryGetValue(thing, out var line) || !content.AsSpan().SequenceEqual(line.Content))
        {
            line = new(content, JsonSerializer.SerializeToUtf8Bytes(thing, SaveFormat.OnOneLine));
            lines.AddOrUpdate(thing, line);
        }

        writer.WriteRawValue(line.Text, skipInputValidation: true);
    }

    sealed record Line(byte[] Content, byte[] Text);
}
