/// <summary>Persistent settings. Every <c>Set</c> is saved at once; missing values are 0, false or "" unless a default is given.</summary>
public static partial class GamePlayerPrefs
{
    public const string SHOP_SCENE_INTERNAL_SKIN_ID = "SHOP_SCENE_INTERNAL_SKIN_ID";
    public const string SHOP_SCENE_EXTERNAL_SKIN_ID = "SHOP_SCENE_EXTERNAL_SKIN_ID";

    const string AppPrefix = "Q5_";

    public static string GetKey(string key) => AppPrefix + key;

    public static bool HasKey(string key)
    {
        if (KeyStore.Has(GetKey(key))) return true;

        Log.Warning($"Could not find PlayerPref {key}. Please ensure it has been set.");
        return false;
    }

    public static int GetInt(string key) => KeyStore.GetInt(GetKey(key));
    public static bool GetBool(string key, bool defaultValue = false) => KeyStore.Has(GetKey(key)) ? GetInt(key) == 1 : defaultValue;
    public static float GetFloat(string key) => KeyStore.GetFloat(GetKey(key));
    public static string GetString(string key) => KeyStore.GetString(GetKey(key));

    public static void Set(string key, bool value) => Set(key, value ? 1 : 0);
    public static void Set(string key, int value) => Save(KeyStore.Set, GetKey(key), value);
    public static void Set(string key, float value) => Save(KeyStore.Set, GetKey(key), value);
    public static void Set(string key, string value) => Save(KeyStore.Set, GetKey(key), value);

    public static void RemoveData(string key) => KeyStore.Delete(GetKey(key));

    /// <summary>Deletes all keys in the store, including those written by other classes.</summary>
    public static void RemoveALlData() => KeyStore.DeleteAll();

    internal static void Save<T>(Action<string, T> set, string key, T value)
    {
        set(key, value);
        KeyStore.Save();
    }
}
