using System.Text.Json;
using System.Text.Json.Serialization;

namespace LocalServer;

/// <summary>
/// Saves enum values as numbers, also when they are dictionary keys, so that they can be renamed. Keys that earlier versions saved by name
/// can still be read.
/// </summary>
sealed class EnumNumberConverter : JsonConverterFactory
{
    public override bool CanConvert(Type type) => type.IsEnum;

    public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
        (JsonConverter)Activator.CreateInstance(typeof(Converter<>).MakeGenericType(type))!;

    sealed class Converter<T> : JsonConverter<T> where T : struct, Enum
    {
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            (T)Enum.ToObject(type, reader.GetInt64());

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
            writer.WriteNumberValue(Convert.ToInt64(value));

        public override T ReadAsPropertyName(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            string text = reader.GetString()!;
            if (Enum.TryParse(text, out T value)) return value;

            var renamed = Array.Find(type.GetFields(), field => FormerlyAttribute.NamesOf(field).Contains(text));
            return (T)(renamed ?? throw new JsonException($"{type.Name} has no {text}.")).GetValue(null)!;
        }

        public override void WriteAsPropertyName(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
            writer.WritePropertyName($"{Convert.ToInt64(value)}");
    }
}
