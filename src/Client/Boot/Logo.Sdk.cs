namespace Script.Logo;

// External services. The boot doesn't wait for any of them.
public sealed partial class Logo
{
    bool isSdkInitialized;

    /// <summary>Converts the name of an environment to the service platform's. Unknown environments count as development.</summary>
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
            D.Warning($"V3SDKManager Init Failure  {message} ..{data}"); // The manager retries automatically.
            return;
        }

        D.Log("V3SDKManager Init Success");
        SDKMgr.Init();
        SDK.I.Init();
    }

    void InitSDK()
    {
        if (!isSdkInitialized) StartRoutine(InitializeSDK());
        isSdkInitialized = true;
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

        // The tracker reports when the player returns to the game, but not the start.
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
