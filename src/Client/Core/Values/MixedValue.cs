namespace Skeln;

/// <summary>A value of any type. It can only be read as exactly the type with which it was stored.</summary>
public sealed class MixedValue
{
    static readonly OrderedDictionary<string, Func<string, MixedValue?>> stringParserMap = new()
    {
        ["bool"] = text => New(ConvertUtils.GetBoolFromString(text)),
        ["int"] = text => New(ConvertUtils.GetIntFromString(text)),
        ["float"] = text => New(ConvertUtils.GetFloatFromString(text)),
        ["string"] = New,
        ["vector2"] = text => ParseFloats(text) is [var x, var y, ..] ? New(new Vector2(x, y)) : null,
        ["vector3"] = text => ParseFloats(text) is [var x, var y, var z, ..] ? New(new Vector3(x, y, z)) : null,
        ["quaternion"] = text => ParseFloats(text) is [var x, var y, var z, var w, ..] ? New(new Quaternion(x, y, z, w)) : null,
        ["color_rgba"] = text => ParseFloats(text) is [var r, var g, var b, var a, ..] ? New(new Color(r, g, b, a)) : null,
        ["color_rgba255"] =
            text => ParseFloats(text) is [var r, var g, var b, var a, ..] ? New(new Color(r / 255, g / 255, b / 255, a / 255)) : null,
        ["color_rgb255"] = text => ParseFloats(text) is [var r, var g, var b, ..] ? New(new Color(r / 255, g / 255, b / 255)) : null,
        ["int_array"] = text => New(Array.ConvertAll(text.Split(';'), ConvertUtils.GetIntFromString)),
        ["string_array"] = text => New(text.Split(';')),
        ["float_array"] = text => New(ParseFloats(text, ';')),
        ["vector3_array"] = text => New(Array.ConvertAll(text.Split(';'), item => new Vector3(ParseFloats(item)))),
        ["track_dir"] = text => New(text.ToLowerInvariant() switch
        {
            "tangent" => TrackDirectionType.Tangent,
            "target" => TrackDirectionType.Target,
            _ => TrackDirectionType.Fixed,
        }),
    };

    [Cloned] IMixedValue? held;

    public static MixedValue New<T>(T value) => new() { held = new MixedValueImpl<T> { Value = value } };

    /// <summary>
    /// Returns null if the text has too few parts or the type is unknown; the latter is logged. Parts that aren't numbers are 0.
    /// </summary>
    /// <exception cref="ArgumentException">A vector in an array has too few parts.</exception>
    public static MixedValue? FromString(string text, string typeName)
    {
        if (stringParserMap.TryGetValue(typeName, out var parse)) return parse(text);

        D.Error("[MixedValue] Act property type '{0}' not supported.", typeName);
        return null;
    }

    public static IReadOnlyList<string> GetRegisteredTypes() => stringParserMap.Keys;

    public static string ToString(Vector3 v) => $"{v.X},{v.Y},{v.Z}";

    /// <summary>Writes each channel in the range from 0 to 255.</summary>
    public static string ToString(Color c) => $"{c.R * 255},{c.G * 255},{c.B * 255},{c.A * 255}";

    /// <summary>Returns null if no value has been set.</summary>
    public Type? GetValueType() => held?.GetValueType();

    public void SetValue<T>(T value) => held = new MixedValueImpl<T> { Value = value };

    /// <summary>If the type is wrong, logs an error and returns the default value.</summary>
    public T? GetValue<T>()
    {
        if (!TryGetValue(out T? value))
            D.Error("MixedValue类型是{0}，期望{1}", GetValueType()?.Name, typeof(T).Name);
        return value;
    }

    internal bool TryGetValue<T>(out T? value)
    {
        var fitting = held as MixedValueImpl<T>;
        value = fitting == null ? default : fitting.Value;
        return fitting != null;
    }

    static float[] ParseFloats(string text, char separator = ',') =>
        Array.ConvertAll(text.Split(separator), ConvertUtils.GetFloatFromString);

    interface IMixedValue
    {
        Type GetValueType();
    }

    sealed class MixedValueImpl<T> : IMixedValue
    {
        public required T Value;

        public Type GetValueType() => typeof(T);
    }
}

public enum TrackDirectionType { Fixed, Tangent, Target }
