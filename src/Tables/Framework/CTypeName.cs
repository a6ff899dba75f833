using System.Globalization;

namespace Cfg.H;

/// <summary>Finds the client's tables by name ("Item" for <see cref="CItem"/>), so that data can refer to them.</summary>
public static class CTypeName
{
    /// <summary>The file of every table, by row class.</summary>
    public static IReadOnlyDictionary<Type, string> Tns => TableSet.Current.Paths();

    /// <summary>
    /// Returns null if the table or row doesn't exist, unless the row class generates missing rows. The name is case-sensitive.
    /// </summary>
    public static ICfg? GetCfg(string? name, int id) => TableSet.Current.Find(name, id);

    /// <exception cref="FormatException">The id isn't an integer.</exception>
    public static ICfg? GetCfg(string? name, string id) => GetCfg(name, int.Parse(id, CultureInfo.InvariantCulture));

    public static object? GetCfg(string? name, int id, string key) => GetCfg(name, id)?.Get(key);

    public static object? GetCfg(string? name, string id, string key) => GetCfg(name, id)?.Get(key);

    /// <inheritdoc cref="TableSet.OverridePath"/>
    public static void UpdateCfgTypePathIns(Type type, string path) => TableSet.Current.OverridePath(type, path);
}
