using System.Globalization;

namespace Cfg.H;

/// <summary>Reaches the client's tables by their names ("Item" for <see cref="CItem"/>), for tables that data chooses.</summary>
public static class CTypeName
{
    /// <summary>The file of every table, by row class.</summary>
    public static IReadOnlyDictionary<Type, string> Tns => TableSet.Current.Paths();

    /// <summary>Null when table or row is missing; letter case matters.</summary>
    public static ICfg? GetCfg(string? name, int id) => TableSet.Current.Find(name, id);

    /// <exception cref="FormatException">The id is no integer.</exception>
    public static ICfg? GetCfg(string? name, string id) => GetCfg(name, int.Parse(id, CultureInfo.InvariantCulture));

    public static object? GetCfg(string? name, int id, string key) => GetCfg(name, id)?.Get(key);

    public static object? GetCfg(string? name, string id, string key) => GetCfg(name, id)?.Get(key);

    /// <inheritdoc cref="TableSet.Repoint"/>
    public static void UpdateCfgTypePathIns(Type type, string path) => TableSet.Current.Repoint(type, path);
}
