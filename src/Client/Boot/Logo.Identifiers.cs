namespace Script.Logo;

// The ids of this device. They are the anonymous player's credential, so none is ever logged.
public sealed partial class Logo
{
    public const string LOGO_KEY_ADID = "player_adid";
    public const string LOGO_KEY_ANDROID_ID = "player_android_id";
    public const string LOGO_KEY_GUID = "player_guid";
    public const string LOGO_KEY_GAID = "google_aid";

    /// <summary>The device's own id, read at the first call.</summary>
    public static string VarifyAndroidID() => Stored(LOGO_KEY_ANDROID_ID, () => Foundation.OpenUUIDs().FirstOrDefault(""));

    /// <summary>The id of this installation, made at the first call.</summary>
    public static string VarifyGUID() => Stored(LOGO_KEY_GUID, () => Guid.NewGuid().ToString("N"));

    /// <summary>A further id of this device, for a test account.</summary>
    public static string NewUDID(string id) => $"{Foundation.GetUDID()}{id}@0077";

    static void InitDeviceIdentifiers() => Foundation.Init(judgetADID: false, useAndroidID: true, callback: null);

    static string Stored(string key, Func<string> make)
    {
        if (KeyStore.GetString(key) == "")
        {
            KeyStore.SetIdentity(key, make());
            KeyStore.Save();
        }

        return KeyStore.GetString(key);
    }
}
