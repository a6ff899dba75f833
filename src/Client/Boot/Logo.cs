namespace Script.Logo;

[Later("Boot")]
public sealed class Logo : Component
{
    public const string LOGO_KEY_ADID = "player_adid", LOGO_KEY_ANDROID_ID = "player_android_id";
    public const string LOGO_KEY_GUID = "player_guid", LOGO_KEY_GAID = "google_aid";

    /// <summary>The notice of a failed download is up.</summary>
    public static bool IsShowLoadResFail { get; set; }

    /// <summary>The device's own id, or "" if it has none.</summary>
    public static string VarifyAndroidID() => KeyStore.GetString(LOGO_KEY_ANDROID_ID);

    /// <summary>The id of this installation, made at the first call.</summary>
    public static string VarifyGUID()
    {
        if (KeyStore.GetString(LOGO_KEY_GUID) == "") KeyStore.Set(LOGO_KEY_GUID, Guid.NewGuid().ToString("N"));
        return KeyStore.GetString(LOGO_KEY_GUID);
    }
}
