namespace Script.Logo;

// The boot waits for none of these services.
public sealed partial class Logo
{
    bool isInitSDK;

    /// <summary>The service platform's name for an environment. Any that it doesn't know is development.</summary>
    public static Names.Env GetEnv(string? env) => env switch
    {
        "gold" => Names.Env.gold,
        "beta" => Names.Env.beta,
        _ => Names.Env.dev,
    };

    static void InitBasicSDK()
    {
        var info = new SDKAppInfo
        {
            GameId = AppInfo.GameID!,
            ClientKey = AppInfo.ClientKey!,
            GameVersion = AppInfo.Version!,
            Env = GetEnv(AppInfo.Env),
        };
        PassportSignIn.Register();
        V3SDKManager.Instance.Init(info, OnPlatformReady);
    }

    static void OnPlatformReady(bool success, string message, object? data)
    {
        if (!success)
        {
            D.Warning($"V3SDKManager Init Failure  {message} ..{data}"); // The manager tries again by itself.
            return;
        }

        D.Log("V3SDKManager Init Success");
        SDKMgr.Init();
        SDK.I.Init();
    }

    void InitSDK()
    {
        if (!isInitSDK) StartRoutine(InitializeSDK());
        isInitSDK = true;
    }

    static IEnumerator InitializeSDK()
    {
        yield return Wait.EndOfFrame;

        InitAnalytics(
            SDKAnalytics.Mode.Adjust, BuildSettings.Get("attribution_token"), [.. BuildSettings.Get("attribution_secret").Split(' ')]);
        InitAnalytics(SDKAnalytics.Mode.Facebook);
        InitAnalytics(SDKAnalytics.Mode.Firebase);
        AIhelpService.Instance.Initialize(
            BuildSettings.Get("support_app_key"), BuildSettings.Get("support_host"), BuildSettings.Get("support_app_id"));

        // The tracker itself tells only of later returns to the game, not of its start.
        if (FBTrackEvent.I.Service is { IsInitialized: true } service) service.ActivateApp();
    }

    static void InitAnalytics(SDKAnalytics.Mode mode, string token = "", List<string>? secret = null)
    {
        SDKAnalytics.Init(mode, OnReady, token, extraInitArgs: secret);

        void OnReady(SDKAnalytics.ResultCode code, string message, object? data)
        {
            Log.Info($" {mode} result code  {code} msg {message} data {data}");
            if (code == SDKAnalytics.ResultCode.OK) SDKAnalytics.SetAnalyticsCollectionEnabled(mode, true);
        }
    }
}
