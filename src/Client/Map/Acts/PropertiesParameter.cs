using System.Diagnostics.CodeAnalysis;

namespace Skeln.Act;

/// <summary>
/// Provides the properties that an act reads when it is created. Their values can refer to the arguments of the act set.
/// </summary>
public sealed class PropertiesParameter(IReadOnlyDictionary<string, string> args)
{
    static readonly Dictionary<Type, string> typeNames = new()
    {
        [typeof(string)] = "string",
        [typeof(bool)] = "bool",
        [typeof(int)] = "int",
        [typeof(float)] = "float",
        [typeof(Vector3)] = "vector3",
        [typeof(string[])] = "string_array",
        [typeof(TrackDirectionType)] = "track_dir",
    };

    readonly Dictionary<string, string> arguments = new(args);

    public IReadOnlyDictionary<string, string> Arguments => arguments;

    /// <summary>The act whose properties are being read.</summary>
    public ActData CurrentRefActData { get; internal set; } = new();

    public T GetProperty<T>(string name, T defaultValue)
    {
        if (!CurrentRefActData.Properties.TryGetValue(name, out string? text)) return defaultValue;
        if (!text.StartsWith('#')) return Parse(text, defaultValue);

        string key = text[1..];
        if (!arguments.TryGetValue(key, out string? rawValue))
        {
            D.Error("外部属性 {0} 没有得到真实输入, ad = {1}.", name, CurrentRefActData.type);
            return defaultValue;
        }

        if (TryParse<T>(rawValue, out var value)) return value;

        D.Error("外部属性 {0} 解析失败，ov = {1}, key = {2}, ctype = {3}", name, rawValue, key, typeNames[typeof(T)]);
        return defaultValue;
    }

    /// <summary>Adds or replaces arguments. Existing acts keep the properties that they have already read.</summary>
    internal void Add(IReadOnlyDictionary<string, string> more)
    {
        foreach (var (key, text) in more) arguments[key] = text;
    }

    /// <summary>Returns an argument given by the caller.</summary>
    public T GetArgument<T>(string key, T defaultValue) =>
        arguments.TryGetValue(key, out string? text) ? Parse(text, defaultValue) : defaultValue;

    static T Parse<T>(string text, T defaultValue) => TryParse<T>(text, out var value) ? value : defaultValue;

    static bool TryParse<T>(string text, [MaybeNullWhen(false)] out T value)
    {
        var parsed = MixedValue.FromString(text, typeNames[typeof(T)]);
        value = parsed == null ? default : parsed.GetValue<T>();
        return parsed != null;
    }
}
