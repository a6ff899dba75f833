namespace UI;

// Switching. Until the other account has signed in and shown a character, nothing of the present one is given up.
public sealed partial class UISwitchAccount
{
    const float SecondsToNextTry = 5;

    void WarnBeforeSwitch(SDKLoginType channel) => UIMsgBox.Push(
        EMsgBoxType.two, LocalizationMgr.Get("PLAYER_settings_tips"), LocalizationMgr.Get("MENU_acc_switch_warning"),
        new(LocalizationMgr.Get("LC_MENU_confirm_cap"), () => SwitchTo(channel)),
        new(LocalizationMgr.Get("PLAYER_settings_btn_cancel"), Hide),
        ButtonColorGroup.RedBlue);

    void SwitchTo(SDKLoginType channel)
    {
        isBusy = true;
        PassportSignIn.Use = PassportUse.SignIn;
        SDK.I.Logout(_ => SDK.I.Login(channel, OnSignedIn, LoginUserData.OfDevice(channel), refreshToken: true));
    }

    void OnSignedIn(bool isok, SDKLoginUserInfo user, LoginUserData data)
    {
        PassportSignIn.Use = PassportUse.None;
        isBusy = false;

        // The game was left meanwhile, and the next login signs in by itself.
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

    /// <summary>Null for another account that has a character to play.</summary>
    static string? ReasonAgainst(SDKLoginUserInfo user)
    {
        if (user.ExtraData == SDK.EMPTY_CHARACTER_KEY) return "MENU_acc_fail_desc";

        // A passport leads to its account by either channel.
        bool isPresent = rows.Any(row => LoginMgr.I.GetAccountEq(LoginAuthType.GetAuthType(row.Channel), user.UserId ?? ""));
        return isPresent ? "Account_Toast_Already_Login" : null;
    }

    /// <summary>
    /// Starts the login again, with the sign-in in hand. Should the program end on the way, the stored record leads to the same place.
    /// </summary>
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

    /// <summary>Signs in again as the account that plays, with whose tokens chat, letters and store go on.</summary>
    static void SignInAgain()
    {
        if (Q5R8Config.I.IsFastLoginBate) return;

        var login = LoginMgr.I.loginData;
        var channel = LoginAuthType.GetSDKLoginType(login.logintype);
        LoginUserData present = new() { loginType = channel, passport = login.passport, password = login.password };
        SDK.I.Logout(_ => SDK.I.Login(channel, (_, _, _) => TellCharacter(), present, refreshToken: false));
    }

    static void TellCharacter() =>
        SDKAuth.SetCharacterInfo(new() { CharacterId = $"{LPlayer.I.PlayerID}", ServerId = $"{LPlayer.I.ServerId}" }, (code, _, _) =>
        {
            // A request that follows the last one too soon is refused, so it is sent again.
            if (LoginMgr.I.IsLogin && code != SDKAuth.AuthV3CallbackCode.AUTH_SET_CHARACTER_SUCCESS)
                NTimer.CountDown(SecondsToNextTry, TellCharacter);
        });
}
