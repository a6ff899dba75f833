namespace UI;

// Switches accounts. The game continues with the current one until the other has signed in and is known to have a character.
public sealed partial class UISwitchAccount
{
    const float RetrySeconds = 5;

    void ConfirmSwitch(SDKLoginType channel) => UIMsgBox.Push(
        EMsgBoxType.two, LocalizationMgr.Get("PLAYER_settings_tips"), LocalizationMgr.Get("MENU_acc_switch_warning"),
        new(LocalizationMgr.Get("LC_MENU_confirm_cap"), () => SwitchTo(channel)),
        new(LocalizationMgr.Get("PLAYER_settings_btn_cancel"), Hide),
        ButtonColorGroup.RedBlue);

    void SwitchTo(SDKLoginType channel)
    {
        isBusy = true;
        PassportSignIn.Use = PassportUse.SignIn;
        SDK.I.Logout(_ => SDK.I.Login(channel, OnSignedIn, LoginUserData.ForDevice(channel), refreshToken: true));
    }

    void OnSignedIn(bool isok, SDKLoginUserInfo user, LoginUserData data)
    {
        PassportSignIn.Use = PassportUse.None;
        isBusy = false;

        // The player has left the game in the meantime. The next login authenticates on its own.
        if (!LoginMgr.I.IsLogin) return;

        string? refusal = isok ? ReasonAgainst(user) : "MENU_acc_switch_fail";
        if (refusal == null)
        {
            Enter(user, data);
            return;
        }

        if (!isok)
            BILog.UserFte("SwitchError", "SwitchError_Login", new($"SwitchError:Login  {user.ExtraData} !", BILogInfo.GetBIFTEInfo()));
        FloatTips.FloatKey(refusal);
        SignInAgain();
    }

    /// <summary>Text key of the reason why the account can't be used; null for a different account with a character.</summary>
    static string? ReasonAgainst(SDKLoginUserInfo user)
    {
        if (user.ExtraData == SDK.EMPTY_CHARACTER_KEY) return "MENU_acc_fail_desc";

        // The same account can be reached through either channel.
        bool isPresent = rows.Any(row => LoginMgr.I.GetAccountEq(LoginAuthType.GetAuthType(row.Channel), user.UserId ?? ""));
        return isPresent ? "Account_Toast_Already_Login" : null;
    }

    /// <summary>Restarts the login with the new credentials.</summary>
    static void Enter(SDKLoginUserInfo user, LoginUserData data)
    {
        var binding = BindGameData.I;
        binding.userinfo = user;
        binding.userdata = data;
        binding.switchAccount = true;

        LoginMgr.I.ClearCacheAccounts();
        LoginMgr.I.SetCharacterOrder(new()
        {
            action = CharacterAction.SDKLogin,
            logintype = LoginAuthType.GetAuthType(data.loginType),
            username = user.UserId ?? "",
        }, order: 0);
        LoginMgr.I.SaveAccounts();
        SDK.I.SaveLastLoginType(data.loginType);
        Main.ReStart();
    }

    /// <summary>Signs in to the current account again, since the attempt has signed it out.</summary>
    static void SignInAgain()
    {
        if (Q5R8Config.I.IsFastLoginBate) return;

        var login = LoginMgr.I.loginData;
        var channel = LoginAuthType.GetSDKLoginType(login.logintype);
        LoginUserData present = new() { loginType = channel, passport = login.passport, password = login.password };
        SDK.I.Logout(_ => SDK.I.Login(channel, (_, _, _) => SendCharacterInfo(), present, refreshToken: false));
    }

    static void SendCharacterInfo() =>
        SDKAuth.SetCharacterInfo(new() { CharacterId = $"{LPlayer.I.PlayerID}", ServerId = $"{LPlayer.I.ServerId}" }, (code, _, _) =>
        {
            // A request that follows the previous one too soon is refused, so repeat it.
            if (LoginMgr.I.IsLogin && code != SDKAuth.AuthV3CallbackCode.AUTH_SET_CHARACTER_SUCCESS)
                NTimer.CountDown(RetrySeconds, SendCharacterInfo);
        });
}
