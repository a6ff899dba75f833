using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace LocalServer;

/// <summary>The JSON format of saved objects.</summary>
static class SaveFormat
{
    const BindingFlags Declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>
    /// Saves the fields and auto-properties of an object, including private and read-only ones, but no computed properties.
    /// </summary>
    public static readonly JsonSerializerOptions Json = new()
    {
        WriteIndented = true,
        Converters =
        {
            new EnumNumberConverter(),
            new CachedLineConverter<Mail>(letter => letter.ToBytes()),
            new CachedLineConverter<FightRecord>(),
        },
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { ChooseMembers } },
    };

    /// <summary>
    /// The same format without line breaks. <see cref="CachedLineConverter{T}"/> uses it to write its objects, so it can't contain that
    /// converter.
    /// </summary>
    public static readonly JsonSerializerOptions SingleLineJson = new()
    {
        Converters = { new EnumNumberConverter() },
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { ChooseMembers } },
    };

    /// <summary>
    /// Saved members that an object's class doesn't know. They are written back, for a version of the game that does. Structs lose theirs.
    /// </summary>
    static readonly ConditionalWeakTable<object, Dictionary<string, JsonElement>> unknownMembers = [];

    [ThreadStatic] static SortedSet<string>? unknownNames;

    public static string ToText<T>(T value) => JsonSerializer.Serialize(value, Json);

    /// <summary>Deserializes a saved object, and logs the names in it that this version of the game doesn't know.</summary>
    public static T Restore<T>(JsonElement saved)
    {
        unknownNames = [];
        var value = saved.Deserialize<T>(Json)!;
        if (unknownNames.Count > 0)
            Log.Warning($"Local server: the saved game contains unknown names, which are kept: {string.Join(", ", unknownNames)}.");
        return value;
    }

    public static void ReportUnknown(string name) => unknownNames?.Add(name);

    static void ChooseMembers(JsonTypeInfo type)
    {
        if (type.Kind != JsonTypeInfoKind.Object) return;

        if (type.Type.IsAssignableTo(typeof(IMessage)))
            KeepFilledProperties(type);
        else
            KeepFields(type);
        if (!type.Type.IsValueType) KeepUnknownMembers(type);
    }

    /// <summary>
    /// Saves the stored properties of a message. Those with default values are left out, or the members of a one-of would overwrite each
    /// other on reading.
    /// </summary>
    static void KeepFilledProperties(JsonTypeInfo type)
    {
        foreach (var computed in type.Properties.Where(property => !IsStored(property)).ToArray())
            type.Properties.Remove(computed);
        foreach (var property in type.Properties)
        {
            object? zero = property.PropertyType.IsValueType ? Activator.CreateInstance(property.PropertyType) : null;
            property.ShouldSerialize = (_, value) => value is not ("" or ICollection { Count: 0 }) && !Equals(value, zero);
        }

        bool IsStored(JsonPropertyInfo property)
        {
            if (property.Set == null) return false;

            bool isAutomatic = type.Type.GetField(FieldOf(property.Name), BindingFlags.Instance | BindingFlags.NonPublic) != null;
            bool isOfOneOf = type.Type.GetMethod($"ShouldSerialize{property.Name}") != null;
            return isAutomatic || isOfOneOf;
        }
    }

    /// <summary>Returns the compiler's name for the backing field of an auto-property.</summary>
    static string FieldOf(string property) => $"<{property}>k__BackingField";

    static void KeepFields(JsonTypeInfo type)
    {
        type.Properties.Clear();
        type.CreateObject ??= FactoryOf(type.Type);
        for (var level = type.Type; level != null; level = level.BaseType)
        {
            foreach (var field in level.GetFields(Declared))
            {
                if (field.IsDefined(typeof(NonSerializedAttribute))) continue;

                // An auto-property is saved under its own name, not under that of its backing field.
                string name = field.Name.TrimStart('<').Split('>')[0];
                Add(name, field).Get = field.GetValue;
                foreach (string earlier in FormerlyAttribute.NamesOf((MemberInfo?)level.GetProperty(name, Declared) ?? field))
                    Add(earlier, field);
            }
        }

        JsonPropertyInfo Add(string name, FieldInfo field)
        {
            var property = type.CreateJsonPropertyInfo(field.FieldType, name);
            property.Set = field.SetValue;
            type.Properties.Add(property);
            return property;
        }
    }

    /// <summary>
    /// Returns a factory for a class whose constructor takes parameters. No constructor runs, so the factory sets strings and collections
    /// that mustn't be null to empty ones, if their type allows it. An older save may lack them.
    /// </summary>
    static Func<object> FactoryOf(Type type)
    {
        NullabilityInfoContext nullability = new();
        List<(FieldInfo Field, Func<object> Create)> neverNull = [];
        for (var level = type; level != null; level = level.BaseType)
        {
            foreach (var field in level.GetFields(Declared).Where(field => nullability.Create(field).ReadState == NullabilityState.NotNull))
            {
                if (field.FieldType == typeof(string))
                    neverNull.Add((field, () => ""));
                else if (field.FieldType.IsAssignableTo(typeof(IEnumerable)) && field.FieldType.GetConstructor([]) != null)
                    neverNull.Add((field, () => Activator.CreateInstance(field.FieldType)!));
            }
        }

        return () =>
        {
            object instance = RuntimeHelpers.GetUninitializedObject(type);
            foreach (var (field, create) in neverNull) field.SetValue(instance, create());
            return instance;
        };
    }

    static void KeepUnknownMembers(JsonTypeInfo type)
    {
        var property = type.CreateJsonPropertyInfo(typeof(Dictionary<string, JsonElement>), "<leftovers>");
        property.IsExtensionData = true;
        property.Get = owner => unknownMembers.TryGetValue(owner, out var members) ? members : null;
        property.Set = (owner, members) => unknownMembers.AddOrUpdate(owner, (Dictionary<string, JsonElement>)members!);
        type.Properties.Add(property);

        type.OnDeserialized += owner =>
        {
            if (!unknownMembers.TryGetValue(owner, out var members)) return;
            foreach (string name in members.Keys) ReportUnknown($"{type.Type.Name}.{name}");
        };
    }
}
