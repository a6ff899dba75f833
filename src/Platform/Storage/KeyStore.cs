namespace Platform;

/// <summary>Small settings that outlive the program; missing = 0 or "".</summary>
public static class KeyStore
{
    public static int GetInt(string key) => default;
    public static float GetFloat(string key) => default;
    public static string GetString(string key) => null!;
    public static void Set(string key, int value) { }
    public static void Set(string key, float value) { }
    public static void Set(string key, string value) { }
    public static bool Has(string key) => default;
    public static void Delete(string key) { }
    public static void DeleteAll() { }
    public static void Save() { }
}
