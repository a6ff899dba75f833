using Logger;
using Backup = System.Collections.Generic.Dictionary<string, (string Type, Skeln.MixedValue Value)>;

namespace Script.Logo;

/// <summary>Deletes stored files and settings, for example the downloads and logs of an earlier build.</summary>
public static class CacheController
{
    /// <summary>
    /// Settings to restore after a clear, each with its type: "string", "int" or "float". Currently empty, since clearing the cache doesn't
    /// affect settings.
    /// </summary>
    public static Dictionary<string, string> KeptKeys { get; } = [];

    /// <summary>Deletes the downloaded bundles and the logs. Keeps settings and saved games.</summary>
    public static void DoClearCache()
    {
        DeleteFolder(PackCache.Folder);
        var backup = BackupPlayerPrefs();
        ClearPersistentLog();
        SavePlayerPrefs(backup);
    }

    public static void ClearPersistentLog() => DeleteFolder(LogManager.Folder);

    /// <summary>Deletes the whole data folder, including the local server's saved games.</summary>
    public static void ClearPersistentData() => DeleteFolder(Folders.Data);

    public static void ClearPlayerPrefs() => KeyStore.DeleteAll();

    public static Backup BackupPlayerPrefs()
    {
        Backup backup = [];
        foreach (var (key, type) in KeptKeys)
        {
            if (GetPlayerPrefs(key, type, out var value))
                backup[key] = (type, value);
        }

        return backup;
    }

    public static void SavePlayerPrefs(Backup excludeVars)
    {
        foreach (var (key, (type, value)) in excludeVars) SetPlayerPrefs(key, type, value);
        KeyStore.Save();
    }

    /// <summary>Returns false if the key is missing or the type is unknown.</summary>
    public static bool GetPlayerPrefs(string key, string typeStr, out MixedValue val)
    {
        val = (KeyStore.Has(key) ? typeStr : "") switch
        {
            "string" => MixedValue.New(KeyStore.GetString(key)),
            "int" => MixedValue.New(KeyStore.GetInt(key)),
            "float" => MixedValue.New(KeyStore.GetFloat(key)),
            _ => new MixedValue(),
        };
        return val.GetValueType() != null;
    }

    public static void SetPlayerPrefs(string key, string typeStr, MixedValue val)
    {
        switch (typeStr)
        {
            case "string": KeyStore.Set(key, val.GetValue<string>() ?? ""); break;
            case "int": KeyStore.Set(key, val.GetValue<int>()); break;
            case "float": KeyStore.Set(key, val.GetValue<float>()); break;
        }
    }

    internal static void DeleteFolder(string folder)
    {
        try
        {
            if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error(e.Message);
        }
    }
}
