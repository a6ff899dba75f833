namespace Plorn;

public sealed class SDKAppInfo
{
    public string GameId = "";
    public string GameVersion = "";
    public string ClientKey = "";
    public Names.Env Env;

    /// <summary>Identifies the application in requests to the platform.</summary>
    public string ClientId => $"{GameId}:{GameVersion}";
}

/// <summary>
/// Root of the platform's client library. Holds the application's identity and the signed-in account, and distributes the events of the
/// platform's modules. Must be called on the main thread, where its callbacks are called, too.
/// </summary>
public sealed partial class V3SDKManager
{
    public delegate void ManagerCallback(bool success, string message, string data);

    public const string Version = "v0.8.1";

    public static V3SDKManager Instance { get; } = new();
    public static V3SDKManager Manager => Instance;

    /// <summary>Whether the services have been located.</summary>
    public bool isInit { get; set; }
    public SDKAppInfo appInfo { get; set; } = new();

    // Empty if nobody is signed in
    public SDKAuthResultInfo AuthResultInfo { get; set; } = new();
    public SDKGateWayResultInfo GateWayResultInfo { get; set; } = new();
    public SDKCharacterInfo CharacterInfo { get; set; } = new();

    public string AccountToken => AuthResultInfo.jwt;
    public string AccountId => AuthResultInfo.account_id_str;
    public string CharacterIdToken => GateWayResultInfo.character_id_token;

    /// <summary>
    /// Reads information about the device and locates the services. Calls back after every failed attempt and after the successful one.
    /// </summary>
    public void Init(SDKAppInfo info, ManagerCallback? callback)
    {
        LogUtil.Log("V3SDKManager...init");
        appInfo = info;
        Foundation.Init(judgetADID: false, useAndroidID: true, null);
        GlobalUtil.sDeviceInfo = Foundation.DeviceInfo();
        Names.SharedInstance.Init(info.GameId, info.GameVersion, info.Env, (success, message) =>
        {
            LogUtil.Log("V3SDKManager...init finish");
            isInit = success;
            var report = JsonMembers.Of(message);
            callback?.Invoke(success, report?.Text("message") ?? message, report?.Text("data") ?? "");
            UploadLogUtil.Instance.SetLogConfig();
        });
    }

    public void Init(
        string clientID, string clientKey, string clientVersion, Names.NamesInitCallBack? callBack, Names.Env env = Names.Env.gold) =>
        Init(new() { GameId = clientID, ClientKey = clientKey, GameVersion = clientVersion, Env = env }, (success, message, _) =>
            callBack?.Invoke(success, message));

    public void GetEntrance(ManagerCallback cb) =>
        SDKGateway.GetEntrance((success, message, content) => cb(success, message, content ?? ""));

    public void SetInternalLogEnable(bool enable) => LogUtil.SetInternalLogEnable(enable);

    public void SetGooglePlayServiceCheck(bool enable) => GlobalUtil.sGooglePlayServiceCheck = enable;

    /// <summary>Clears the account and the character, including their tokens.</summary>
    public void Logout()
    {
        AuthResultInfo = new();
        GateWayResultInfo = new();
        CharacterInfo = new();
    }
}
