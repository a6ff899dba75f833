using System.Collections.Concurrent;

namespace Skeln;

/// <summary>
/// Settings that depend on the deployment. In order of priority, they come from the program itself, from an environment variable
/// (SKELN_ENTRANCE for "entrance"), or from settings.ini next to the program.
/// </summary>
public static class BuildSettings
{
    static readonly ConcurrentDictionary<string, string> chosen = [];

    static readonly Dictionary<string, string> shipped = Read(Path.Combine(AppContext.BaseDirectory, "settings.ini"));

    public static void Set(string name, string value) => chosen[name] = value;

    /// <summary>Returns "" if the value isn't set. Each source is searched for "name_environment" before the plain name.</summary>
    public static string Get(string name, string? environment = null)
    {
        string[] names = environment == null ? [name] : [$"{name}_{environment}", name];
        return names.Select(chosen.GetValueOrDefault)
            .Concat(names.Select(key => Environment.GetEnvironmentVariable($"SKELN_{key.ToUpperInvariant()}")))
            .Concat(names.Select(shipped.GetValueOrDefault))
            .FirstOrDefault(value => !string.IsNullOrEmpty(value)) ?? "";
    }

    static Dictionary<string, string> Read(string file)
    {
        Dictionary<string, string> settings = [];
        foreach (string line in File.ReadLines(file))
        {
            bool isComment = line.StartsWith('#');
            if (!isComment && line.Split('=', 2, StringSplitOptions.TrimEntries) is [var name, var value])
                settings.Add(name, value);
        }

        return settings;
    }
}
