namespace Common;

/// <summary>Tells the player when the connection is lost during the login, or because of a login on another device.</summary>
public static class GameNetUtils
{
    const string Listener = "GameNetUtils";

    /// <summary>
    /// Whether the last kick-out was caused by a login on another device. While this is set, the client doesn't reconnect.
    /// </summary>
    public static bool KickoutIsOtherLogin { get; set; }

    public static void Init() => MessageMgr.RegisterMsg<KickoutNtf>(Listener, OnKickoutNtf);
    public static void DeInit() => MessageMgr.UnregisterMsg<KickoutNtf>(Listener);
    public static void ClearKickoutReasonFlag() => KickoutIsOtherLogin = false;

    /// <summary>Ends a login whose connection was lost, and offers to start again.</summary>
    public static void LoginNetDisconnect()
    {
        Log.Error(" 登录时，网络断开");
        GameServer.Disconnect();
        GSSwitchMgr.AbortCurrentStage();
        GSSwitchMgr.DropQueuedStages();
        LoginMgr.ShowLogfailWindow(LoginFailEnum.HLNetDisconnect);
    }

    /// <summary>Tells the player that the account is in use on another device. The button of the message restarts the game.</summary>
    public static void OtherDeviceLogin()
    {
        GameServer.Disconnect();
        LoginMgr.ShowLoginFailWindow(
            PlatformUtility.RestartGame,
            LocalizationMgr.Get("Warning_otherDevice_title"),
            LocalizationMgr.Format("Warning_otherDevice_desc"),
            LocalizationMgr.Get("MENU_confirm_cap"));
    }

    static void OnKickoutNtf(KickoutNtf msg) => KickoutIsOtherLogin = msg.reason == KickoutReasonOtherLogin;
}
