namespace Common;

/// <summary>What the player sees when the connection is lost during login, or to a login on another device.</summary>
public static class GameNetUtils
{
    const string Listener = "GameNetUtils";

    /// <summary>The last kick-out was because the account signed in elsewhere. While it is set, nothing reconnects.</summary>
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

    /// <summary>Says that the account is being played on another device. The box's button restarts the game.</summary>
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
