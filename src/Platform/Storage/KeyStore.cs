using System.Text.Json;
using System.Text.Json.Serialization;

namespace Platform;

/// <summary>Small settings that are kept between runs. If a key is missing or has a value of another type, it reads as 0 or "".</summary>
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
    static string SecondLocation => Path.Combine(Folders.Data, "identity.json");

    public static int GetInt(string key) => All.Ints.GetValueOrDefault(key);
    public static float GetFloat(string key) => All.Floats.GetValueOrDefault(key);
    public static string GetString(string key) => All.Texts.GetValueOrDefault(key) ?? "";

    public static void Set(string key, int value) => Set(All.Ints, key, value);
    public static void Set(string key, float value) => Set(All.Floats, key, value);
    public static void Set(string key, string value) => Set(All.Texts, key, value);

    /// <summary>
    /// Stores an identifier by which others know this installation. As it can't be entered again, it is also saved in a second file.
    /// </summary>
    public static void SetIdentity(string key, string value)
    {
        Set(key, value);
        changed |= All.Identity.Add(key);
    }

    public static bool Has(string key) => All.Ints.ContainsKey(key) || All.Floats.ContainsKey(key) || All.Texts.ContainsKey(key);
    public static void Delete(string key) => changed |= All.Ints.Remove(key) | All.Floats.Remove(key) | All.Texts.Remove(key);

    public static void DeleteAll()
    {
        loaded = new();
        changed = true;
    }

    /// <summary>Writes the file if anything has changed. Also called when the program ends.</summary>
    public static void Save()
    {
        if (!changed || Folders.Data == "") return;

        using var turn = AcquireLock();
        try
        {
            SavedFile.Write(Location, JsonSerializer.SerializeToUtf8Bytes(All, format));
            SaveIdentity();
            changed = false;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Could not save {Location}: {exception.Message}");
        }
    }

    /// <summary>Saves the settings and drops them from memory. The next access reads the file again.</summary>
    internal static void Close()
    {
        Save();
        loaded = null;
        changed = false;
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
        if (Folders.Data == "") return new();

        using var turn = AcquireLock();
        bool isThere = SavedFile.Exists(Location);
        var settings = SavedFile.Read(Location, Parse) ?? new();
        if (SavedFile.Read(SecondLocation, Parse) is not { } identity) return settings;

        if (!isThere) SavedFile.Report(new(Location, FileOutcome.Restored));
        foreach (var (key, value) in identity.Texts) changed |= settings.Texts.TryAdd(key, value);
        settings.Identity.UnionWith(identity.Texts.Keys);
        return settings;
    }

    /// <summary>
    /// Locks the files against other processes, since reading may complete a write that is still in progress. Returns null if another
    /// process holds the lock for half a second, or if the folder isn't writable.
    /// </summary>
    static FileStream? AcquireLock()
    {
        try
        {
            for (int tries = 0; tries < 50; tries++)
            {
                if (SafeFile.TryLock(Path.Combine(Folders.Data, "settings.lock")) is { } turn) return turn;
                Thread.Sleep(10);
            }
        }
        catch (IOException)
        {
            // If the folder isn't writable, the write itself will report that.
        }

        return null;
    }

    static void SaveIdentity()
    {
        var identity = new Settings();
        foreach (string key in All.Identity.Where(All.Texts.ContainsKey))
            identity.Texts[key] = All.Texts[key];

        byte[] bytes = JsonSerializer.SerializeToUtf8Bytes(identity, format);
        if (!File.Exists(SecondLocation) || !File.ReadAllBytes(SecondLocation).AsSpan().SequenceEqual(bytes))
            SavedFile.Write(SecondLocation, bytes);
    }

    static Settings Parse(byte[] file) =>
        JsonSerializer.Deserialize<Settings>(file, format) ?? throw new JsonException("The file is empty.");

    [JsonObjectCreationHandling(JsonObjectCreationHandling.Populate)]
    sealed class Settings
    {
        public SortedDictionary<string, int> Ints { get; } = new(StringComparer.Ordinal);
        public SortedDictionary<string, float> Floats { get; } = new(StringComparer.Ordinal);
        public SortedDictionary<string, string> Texts { get; } = new(StringComparer.Ordinal);

        /// <summary>The keys of those texts that are also saved in the second file.</summary>
        public SortedSet<string> Identity { get; } = new(StringComparer.Ordinal);
    }
}
