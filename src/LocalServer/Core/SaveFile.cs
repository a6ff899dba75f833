using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace LocalServer;

/// <summary>JSON files that only their user can read, and that a kill leaves either old or new.</summary>
static class SaveFile
{
    /// <summary>Saves what an object holds, not what it shows: its fields and automatic properties, private and read-only ones too.</summary>
    public static readonly JsonSerializerOptions Json = new()
    {
        WriteIndented = true,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { ChooseMembers } },
    };

    public static string ToText<T>(T value) => JsonSerializer.Serialize(value, Json);

    /// <summary>Null when there is no such file.</summary>
    public static T? Read<T>(string path) where T : class
    {
        if (!File.Exists(path)) return null;

        try
        {
            return JsonSerializer.Deserialize<T>(File.ReadAllBytes(path), Json) ?? throw new JsonException();
        }
        catch (JsonException error)
        {
            throw new InvalidDataException($"{path} is damaged.", error);
        }
    }

    public static void Write(string path, string text) => SafeFile.Write(path, text);

    static void ChooseMembers(JsonTypeInfo type)
    {
        if (type.Kind != JsonTypeInfoKind.Object) return;

        if (type.Type.IsAssignableTo(typeof(IMessage)))
            KeepFilledProperties(type);
        else
            KeepFields(type);
    }

    // As on the wire: a default is left out, which also keeps the members of a one-of from replacing each other.
    static void KeepFilledProperties(JsonTypeInfo type)
    {
        bool IsStored(JsonPropertyInfo property) => property.Set != null
            && (type.Type.GetField($"<{property.Name}>k__BackingField", BindingFlags.Instance | BindingFlags.NonPublic) != null
                || type.Type.GetMethod($"ShouldSerialize{property.Name}") != null);

        foreach (var computed in type.Properties.Where(property => !IsStored(property)).ToArray()) type.Properties.Remove(computed);
        foreach (var property in type.Properties)
        {
            object? zero = property.PropertyType.IsValueType ? Activator.CreateInstance(property.PropertyType) : null;
            property.ShouldSerialize = (_, value) => value is not ("" or ICollection { Count: 0 }) && !Equals(value, zero);
        }
    }

    static void KeepFields(JsonTypeInfo type)
    {
        type.Properties.Clear();
        type.CreateObject ??= () => RuntimeHelpers.GetUninitializedObject(type.Type);
        for (var level = type.Type; level != null; level = level.BaseType)
        {
            foreach (var field in level.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                // The compiler calls the field of a property "<Name>k__BackingField".
                var property = type.CreateJsonPropertyInfo(field.FieldType, field.Name.TrimStart('<').Split('>')[0]);
                property.Get = field.GetValue;
                property.Set = field.SetValue;
                type.Properties.Add(property);
            }
        }
    }
}
