namespace Logic;

// Builds the requests of the login.
public sealed partial class LoginMgr
{
    const string platform = "ANDROID";

    internal const string publisherChannel = "2";

    public AuthReq GetCachedAuthReq() => new()
    {
        userType = loginData.logintype,
        userName = loginData.passport,
        password = loginData.password,
        clientState = 1,
        cInfo = GenerateClientInfo(),
    };

    public CharacterLoginReq GetCachedLoginReq() => new()
    {
        accessToken = loginData.accessToken,
        name = loginData.username,
        accountID = loginData.accountID,
        serverID = loginData.serverid,
        playerID = loginData.playerid,
        cInfo = GenerateClientInfo(),
    };

    public ClientInfo GenerateClientInfo() => new()
    {
        payType = "gplay",
        openUDID = SDK.I.Udid,
        platform = platform,
        bundleID = AppInfo.BundleID,
        version = AppInfo.Version,
        osVersion = PlatformUtils.GetOSVersion(),
        deviceName = PlatformInfo.I.GetShortDeviceInfo(),
        publisherChannel = publisherChannel,
        localCountry = Foundation.LocaleCountryCode(),
        localLanguage = LocalizationMgr.CurrentLanguage,
        IP = Entrance.ClientIP,
        idfa = PlatformUtility.GetIDFA(),
        idfv = PlatformUtility.GetIDFV(),
        googleAid = PlatformInfo.I.GetGAID(),
        androidID = PlatformInfo.I.GetAndroidID(),
        deviceID = KRVOpenUDID.GetDeviceUniqueIdentifier(),
        macAddr = NetUtils.GetMacAddress(),
        networkType = PlatformUtility.GetNetworkType(),
        thirdPartDeviceID = SDKAnalytics.GetADID(SDKAnalytics.Mode.Adjust),
        v1OpenUDID = PlatformInfo.I.GetUDIDV1(),
        deviceType = SDK.PushService,
        deviceToken = SDK.I.DevicePushToken,
        cDate = Clock.UtcNow.ToString("yyyy/MM/dd HH:mm:ss"),
    };
}
