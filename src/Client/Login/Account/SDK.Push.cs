namespace Logic;

// Handles the device's push token, which the game server needs for notifications.
public sealed partial class SDK
{
    internal const string PushService = "fcm";

    /// <summary>Empty until the push service has given one.</summary>
    public string DevicePushToken { get; private set; } = "";

    public void InitPushSDK()
    {
        SDKPush.RemoveTokenReceived(SDKPush.Mode.FCM, UpdateDeviceToken);
        SDKPush.AddTokenReceived(SDKPush.Mode.FCM, UpdateDeviceToken);
        SDKPush.Init(SDKPush.Mode.FCM, OnStarted, "", "", SDKConfig.IsDebug);

        // Not logged as an error, since the push service isn't available on every device.
        static void OnStarted(SDKPush.ResultCode code, string message, object? data) =>
            D.Log(code == SDKPush.ResultCode.OK ? "SDKPush FM Init Success!" : "SDKPush FM Init Faild! e = {0}", message);
    }

    public void UpdateDeviceToken(object? sender, PushTokenReceivedEventArgs? args)
    {
        if (args?.Token?.ToString() is not { } token) return;

        D.Log("Received a push token");
        DevicePushToken = token;
        MessageMgr.Send(new MessagePushRegisterReq { deviceType = PushService, DeviceToken = token });
        EventMgr.FireEvent(TEventType.SdkPushTokenRefresh, token);
        RoutineMgr.StartRoutine(UpdateAIHelpRoleInfo());
    }

    public bool CheckIsNeedUpdateTokenToSNS() => DevicePushToken != "";

    public void UploadPushToken(string character_id, string userName, string userAccount)
    {
        if (!CheckIsNeedUpdateTokenToSNS()) return;

        SDKPush.RegisterPushTokenToSNS(new DeviceRegisterSNSArgs
        {
            DeviceType = PushService,
            DeviceToken = DevicePushToken,
            UserName = userName,
            UserAccount = userAccount,
            Language = LocalizationMgr.CurrentLanguage,
            UserID = character_id,
        }, null);
    }

    internal void UpdateSupportUser()
    {
        // After the login, the login data contains the user name of the sign-in, which must be kept secret.
        var login = LoginMgr.I.loginData;
        string name = LoginMgr.I.IsLogin ? LPlayer.I.PlayerName : login.username;
        AIhelpService.Instance.UpdateRoleInfo(
            BuildSettings.Get("game_title"), name, $"{login.playerid}", $"{login.serverid}", LocalizationMgr.CurrentLanguage);
    }

    IEnumerator UpdateAIHelpRoleInfo()
    {
        yield return Wait.EndOfFrame;
        UpdateSupportUser();
    }
}
