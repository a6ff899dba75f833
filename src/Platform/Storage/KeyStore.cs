using System.Text.Json;
using System.Text.Json.Serialization;

namespace Platform;

/// <summary>Small settings that outlive the program. A key that is missing, or holds another kind of value, reads as 0 or "".</summary>
public static class KeyStore
{
    static readonly JsonSerializerOptions format = new()
    {
        WriteIndented = true,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
    };

    static Settings? loaded;
    static bool changed;

    static Settings All => loaded ??= Load();
    static string Location => Path.Combine(Folders.Data, "settings.json");

    public static int GetInt(string key) => All.Ints.GetValueOrDefault(key);
    public static float GetFloat(string key) => All.Floats.GetValueOrDefault(key);
    public static string GetString(string key) => All.Texts.GetValueOrDefault(key) ?? "";

    public static void Set(string key, int value) => Set(All.Ints, key, value);
    public static void Set(string key, float value) => Set(All.Floats, key, value);
    public static void Set(string key, string value) => Set(All.Texts, key, value);

    public static bool Has(string key) => All.Ints.ContainsKey(key) || All.Floats.ContainsKey(key) || All.Texts.ContainsKey(key);
    public static void Delete(string key) => changed |= All.Ints.Remove(key) | All.Floats.Remove(key) | All.Texts.Remove(key);
    public static void DeleteAll() => (loaded, changed) = (new(), true);

    /// <summary>Writes the file if anything has changed. The end of the program does so too.</summary>
    public static void Save()
    {
        if (!changed || Folders.Data == "") return;

        try
        {
            SafeFile.Write(Location, JsonSerializer.SerializeToUtf8Bytes(All, format));
            changed = false;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Could not save {Location}: {exception.Message}");
        }
    }

    /// <summary>Saves and forgets; the next question reads the file again.</summary>
    internal static void Close()
    {
        Save();
        (loaded, changed) = (null, false);
    }

    static void Set<T>(SortedDictionary<string, T> values, string key, T value)
    {
        if (values.TryGetValue(key, out var old) && Equals(old, value)) return;

        Delete(key);
        values[key] = value;
        changed = true;
    }

    static Settings Load()
    {
        if (Folders.Data == "" || !File.Exists(Location)) return new();

        try
        {
            return JsonSerializer.Deserialize<Settings>(File.ReadAllBytes(Location), format) ?? new();
        }
        catch (JsonException exception)
        {
            File.Move(Location, Location + ".broken", overwrite: true);
            Log.Error($"{Location} is broken and was put aside: {exception.Message}");
            return new();
        }
    }

    [JsonObjectCreationHandling(JsonObjectCreationHandling.Populate)]
    sealed class Settings
    {
        public SortedDictionary<string, int> Ints { get; } = new(StringComparer.Ordinal);
        public SortedDictionary<string, float> Floats { get; } = new(StringComparer.Ordinal);
        public SortedDictionary<string, string> Texts { get; } = new(StringComparer.Ordinal);
    }
}
