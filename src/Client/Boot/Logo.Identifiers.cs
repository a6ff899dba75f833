namespace Script.Logo;

// The ids of this device. They are the anonymous player's credential, so none is ever logged.
public sealed partial class Logo
{
    public const string LOGO_KEY_ADID = KRVOpenUDID.KEY_ADID;
    public const string LOGO_KEY_ANDROID_ID = KRVOpenUDID.KEY_ANDROID_ID;
    public const string LOGO_KEY_GUID = KRVOpenUDID.KEY_GUID;
    public const string LOGO_KEY_GAID = KRVOpenUDID.KEY_GAID;

    /// <summary>The device's own id, read at the first call.</summary>
    public static string VarifyAndroidID() => KRVOpenUDID.GetAndroidID();

    /// <summary>The id of this installation, made at the first call.</summary>
    public static string VarifyGUID() => KRVOpenUDID.GetGUID();

    /// <summary>A further id of this device, for a test account.</summary>
    public static string NewUDID(string id) => $"{Foundation.GetUDID()}{id}@0077";

    static void InitDeviceIdentifiers() => Foundation.Init(judgetADID: false, useAndroidID: true, callback: null);
}
