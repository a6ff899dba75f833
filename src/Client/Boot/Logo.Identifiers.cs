namespace Script.Logo;

// Ids of this device. They are the credentials of anonymous players, so never log them.
public sealed partial class Logo
{
    public const string LOGO_KEY_ADID = KRVOpenUDID.KEY_ADID;
    public const string LOGO_KEY_ANDROID_ID = KRVOpenUDID.KEY_ANDROID_ID;
    public const string LOGO_KEY_GUID = KRVOpenUDID.KEY_GUID;
    public const string LOGO_KEY_GAID = KRVOpenUDID.KEY_GAID;

    /// <summary>A random id that replaces the device's own. Generated once, then stored.</summary>
    public static string VarifyAndroidID() => KRVOpenUDID.GetAndroidID();

    /// <summary>The id of this installation. Generated once, then stored.</summary>
    public static string VarifyGUID() => KRVOpenUDID.GetGUID();

    /// <summary>Returns another id for this device, to be used by a test account.</summary>
    public static string NewUDID(string id) => $"{Foundation.GetUDID()}{id}@0077";

    static void InitDeviceIdentifiers() => Foundation.Init(judgetADID: false, useAndroidID: true, callback: null);
}
