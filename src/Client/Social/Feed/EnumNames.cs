using System.Collections.Concurrent;
using System.Reflection;

namespace Skeln.Social;

/// <summary>Name of an enum value in the wire format.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NameAttribute(string name) : Attribute
{
    public string Name => name;
}

public enum HashAlgorithms
{
    [Name("unknown")] Unknown,
    [Name("sha-1")] Sha1,
    [Name("sha-256")] Sha256,
    [Name("sha-384")] Sha384,
    [Name("sha-512")] Sha512,
    [Name("md5")] Md5,
}

/// <summary>Returns the names of enum values in the wire format. Thread-safe.</summary>
public static class EnumExtensions
{
    static readonly ConcurrentDictionary<System.Enum, string> enumsNameAttributeCache = [];

    /// <summary>Returns the wire name, or the name of the member if it has none.</summary>
    /// <exception cref="ArgumentException">The enum has no such value.</exception>
    public static string GetName(this System.Enum enumerationValue) => enumsNameAttributeCache.GetOrAdd(enumerationValue, value =>
    {
        var member = value.GetType().GetField($"{value}")
            ?? throw new ArgumentException($"{value.GetFullyQualifiedEnumName()} isn't defined.");
        return member.GetCustomAttribute<NameAttribute>()?.Name ?? member.Name;
    });

    public static string GetFullyQualifiedEnumName(this System.Enum enumeration) =>
        $"{enumeration.GetType().Namespace}.{enumeration.GetType().Name}.{enumeration}";

    public static string ToName(this HashAlgorithms hashs) => hashs.GetName();

    public static IEnumerable<T> ToEnum<T>(this IEnumerable source) => source.Cast<T>();
}

public static class Enum
{
    public static T[] GetValues<T>() where T : struct, System.Enum => System.Enum.GetValues<T>();

    /// <summary>Returns the value with exactly this wire name, or -1 if there is none.</summary>
    public static T ParseUsingNameAttrib<T>(string? val) where T : struct, System.Enum =>
        GetValues<T>().FirstOrDefault(value => value.GetName() == val, (T)System.Enum.ToObject(typeof(T), -1));
}
