using static Logic.LoginFailEnum;

namespace Logic;

// What the player sees when the login fails.
public sealed partial class LoginMgr
{
    /// <summary>How many failures were shown since play was last entered.</summary>
    public static int LoginFailCount;

    /// <summary>
    /// Offers to start the program again, or to ask support if there is any. From the second time on it shows the reason's number.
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

        // The mark would keep every touch from the window.
        ReconnectManager.I.ShowNetReconnectMark(false);
        var reconnect = new MsgBoxBtnParam(LocalizationMgr.Get("MENU_reconnect_cap"), PlatformUtility.RestartGame);
        var support = AIhelpService.Instance.IsOpen
            ? new MsgBoxBtnParam(LocalizationMgr.Get("ServerErr_Contact_Btn"), OpenAIHelp) { isClickAutoClose = false }
            : null;
        LoginMsgBox.Show(LocalizationMgr.Get("MENU_warning_cap"), content, reconnect, support, ButtonColorGroup.BlueGlod);
    }

    /// <summary>Shows a box with one button. The texts are localized.</summary>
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
