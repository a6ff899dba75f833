using static Logic.LoginFailEnum;

namespace Logic;

// Messages for the player when the login fails.
public sealed partial class LoginMgr
{
    /// <summary>Number of failures shown since the program started or the player last entered the game.</summary>
    public static int LoginFailCount;

    /// <summary>
    /// Offers to restart the program and, if there is a support desk, to contact it. Also shows the number of the reason, except for the
    /// first of the failures in <see cref="LoginFailCount"/>.
    /// </summary>
    public static void ShowLogfailWindow(LoginFailEnum failEnum)
    {
        string reason = failEnum switch
        {
            SDKLoginFail or HLAuthFail or HLGatewayFail => "System_Maintain_Info_Content_authRefuse",
            GSGatewayFail or GSAuthFail or HLNetDisconnect => "System_Maintain_Info_Content_timeOut",
            _ => "System_Maintain_Info_Content",
        };
        string content = LocalizationMgr.Get(reason);
        D.Error("{0} [{1}] 登录错误弹框", content, failEnum);
        if (LoginFailCount > 0) content += $"({(int)failEnum})";
        LoginFailCount++;

        // The reconnect indicator would block all clicks on the message.
        ReconnectManager.I.ShowNetReconnectMark(false);
        var reconnect = new MsgBoxBtnParam(LocalizationMgr.Get("MENU_reconnect_cap"), PlatformUtility.RestartGame);
        var support = AIhelpService.Instance.IsOpen
            ? new MsgBoxBtnParam(LocalizationMgr.Get("ServerErr_Contact_Btn"), OpenAIHelp) { isClickAutoClose = false }
            : null;
        LoginMsgBox.Show(LocalizationMgr.Get("MENU_warning_cap"), content, reconnect, support, ButtonColorGroup.BlueGlod);
    }

    /// <summary>Shows a message box with one button. The texts must already be localized.</summary>
    public static void ShowLoginFailWindow(Action? action, string title, string msg, string btn) =>
        LoginMsgBox.Show(title, msg, new(btn, action));

    public static void OpenAIHelp()
    {
        LogoLoadFail.isStopIEnum = true;
        AIhelpService.Instance.ShowFAQs();
        string trail = $"entrance:{BILogInfo.FTEEntranceReq}_{BILogInfo.FTEEntranceAck} fte:{BILogInfo.GetBIFTEInfo()}";
        BILog.UserFte("connect_fail", "2", new("loading_connect_fail", trail));
    }
}
