public static partial class GamePlayerPrefs
{
    /// <summary>The key of a setting that belongs to the character who is logged in.</summary>
    public static string GetRoleKey(string key) => $"{LoginMgr.I.loginData.serverid}_{LPlayer.I.PlayerID}_{key}";

    public static string GetByRole(string key) => KeyStore.GetString(GetRoleKey(key));

    public static int GetIntByRole(string key, int defaultValue = 0) =>
        KeyStore.Has(GetRoleKey(key)) ? KeyStore.GetInt(GetRoleKey(key)) : defaultValue;

    public static bool GetBoolByRole(string key, bool defaultValue = false) => GetIntByRole(key, defaultValue ? 1 : 0) == 1;

    public static bool TryGetVector3ByRole(string key, out Vector3 position)
    {
        string text = GetByRole(key);
        var numbers = text.Split(',').Select(ConvertUtils.GetFloatFromString);

        // The zeros replace missing numbers.
        position = new([.. numbers, 0, 0]);
        return text != "";
    }

    public static void SetByRole(string key, bool value) => SetByRole(key, value ? 1 : 0);
    public static void SetByRole(string key, int value) => Save(KeyStore.Set, GetRoleKey(key), value);
    public static void SetByRole(string key, string value) => Save(KeyStore.Set, GetRoleKey(key), value);
    public static void SetByRole(string key, Vector3 value) =>
        SetByRole(key, FormattableString.Invariant($"{value.X},{value.Y},{value.Z}"));

    public static void DeleteByRole(string key) => KeyStore.Delete(GetRoleKey(key));
}
