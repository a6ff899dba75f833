namespace Plorn;

/// <summary>
/// The UDID that identifies this installation for the game and the platform, and some other ids. Except for the advertising ids, each is
/// generated on first use and then stored. None of them may be logged.
/// </summary>
public static class KRVOpenUDID
{
    internal const string KEY_ANDROID_ID = "player_android_id";
    internal const string KEY_GUID = "player_guid";
    const string KEY_DUID = "device_id";
    internal const string KEY_ADID = "player_adid";
    internal const string KEY_GAID = "google_aid";
    const string KRV_UDID = "krv_udid_new";

    static bool useAndroidID = true;

    /// <param name="callback">Gets whether an advertising id is known. A desktop has none of its own.</param>
    public static void Init(bool judgetADID, bool useAndroidID, Action<bool>? callback)
    {
        KRVOpenUDID.useAndroidID = useAndroidID;
        GetAndroidID();
        GetGUID();
        callback?.Invoke(GetADID() != "");
    }

    public static string GetUDID()
    {
        string udid = ReadUDID();
        if (udid == "") udid = CreateUDID();
        SaveUDID(udid);
        return udid;
    }

    public static string ReadUDID() => KeyStore.GetString(KRV_UDID).ReplaceLineEndings("");

    public static void SaveUDID(string udid)
    {
        KeyStore.SetIdentity(KRV_UDID, udid);
        KeyStore.Save();
    }

    public static string GetADID() => KeyStore.GetString(KEY_ADID);
    public static string GetGAID() => KeyStore.GetString(KEY_GAID);
    public static string GetAndroidID() => Kept(KEY_ANDROID_ID, GetDeviceUniqueIdentifier);
    public static string GetGUID() => Kept(KEY_GUID, NewId);

    /// <summary>Random instead of the machine's own id, so that each data folder is a separate player.</summary>
    public static string GetDeviceUniqueIdentifier() => Kept(KEY_DUID, NewId);

    static string CreateUDID()
    {
        string advertising = GetADID();
        if (advertising == "") return $"{GetAndroidID()}${GetGUID()}";

        return useAndroidID ? $"{GetAndroidID()}@{advertising}" : advertising;
    }

    static string NewId() => System.Security.Cryptography.RandomNumberGenerator.GetHexString(32, lowercase: true);

    static string Kept(string key, Func<string> create)
    {
        if (KeyStore.GetString(key) == "") KeyStore.SetIdentity(key, create());
        return KeyStore.GetString(key);
    }
}
