namespace Plorn;

public sealed class SDKAppInfo
{
    public string GameId = "";
    public string GameVersion = "";
    public string ClientKey = "";
    public Names.Env Env;

    /// <summary>The application's name in every request.</summary>
    public string ClientId => $"{GameId}:{GameVersion}";
}

/// <summary>
/// The root of the service platform's client: who the application is, who is signed in, and the events of the platform's modules.
/// All of the client is for the main thread and answers there, once for each call.
/// </summary>
public sealed partial class V3SDKManager
{
    public delegate void ManagerCallback(bool success, string message, string data);

    public const string Version = "v0.8.1";

    public static V3SDKManager Instance { get; } = new();
    public static V3SDKManager Manager => Instance;

    /// <summary>Whether the services have been found.</summary>
    public bool isInit { get; set; }
    public SDKAppInfo appInfo { get; set; } = new();

    // These are empty while nobody is signed in.
    public SDKAuthResultInfo AuthResultInfo { get; set; } = new();
    public SDKGateWayResultInfo GateWayResultInfo { get; set; } = new();
    public SDKCharacterInfo CharacterInfo { get; set; } = new();

    public string AccountToken => AuthResultInfo.jwt;
    public string AccountId => AuthResultInfo.account_id_str;
    public string CharacterIdToken => GateWayResultInfo.character_id_token;

    /// <summary>
    /// Reads the device's facts and looks the services up. The callback hears of every failed try, and of the success that ends them.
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

    /// <summary>Forgets account and character, with their tokens.</summary>
    public void Logout()
    {
        AuthResultInfo = new();
        GateWayResultInfo = new();
        CharacterInfo = new();
    }
}
