namespace Script.Logo;

public sealed partial class Logo
{
    /// <summary>
    /// True once the player has been told that a bundle can't be loaded. From then on, neither the boot nor the login continues, and most
    /// other message boxes don't open.
    /// </summary>
    public static bool IsShowLoadResFail { get => ResourceMgr.HasGivenUp; set => ResourceMgr.HasGivenUp = value; }

    /// <summary>Called when loading a bundle has failed for good. Only the first failure is shown.</summary>
    public static void OnLoadResFailAction()
    {
        if (IsShowLoadResFail) return;

        if (GSSwitchMgr.IsCurrentStageGamePlay())
        {
            var restart = new MsgBoxBtnParam(LocalizationMgr.Get("MENU_ok_cap"), PlatformUtils.RestartApp);
            LoginMsgBox.Show(BootText.Note, BootText.CannotLoad, restart, colors: ButtonColorGroup.Golden);
        }
        else
        {
            OfferRestart(BootText.CannotLoad);
        }

        IsShowLoadResFail = true;
    }

    static void ShowBootFailure(Exception failure)
    {
        string unconnected = Web.SuspectsWrongDate ? BootText.WrongDate(Clock.UtcNow.ToLocalTime()) : BootText.CannotConnect;
        var (code, advice) = failure switch
        {
            OperationCanceledException => ("c", unconnected),
            LoadingException or LoginTimeOutException => ("w", unconnected),
            _ => ("i", BootText.CannotLoad),
        };
        LogoLoading.ToggleNetworkErrorMark(show: true, code);
        OfferRestart(advice);
    }

    static void OfferRestart(string advice) =>
        LogoLoading.ShowMessage(BootText.Note, advice, BootText.Quit, BootText.Restart, PlatformUtility.QuitGame, PlatformUtils.RestartApp);
}
