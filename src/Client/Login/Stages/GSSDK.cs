namespace GameState;

/// <summary>
/// Signs in to the service platform, and repeats this every three seconds until there is an answer. Fails after fifteen seconds without
/// one.
/// </summary>
public sealed class GSSDK(SDKLoginType type, string userName, string password) : GSBase<HLSDK>
{
    readonly TimeLimit repeat = new(seconds: 3);
    readonly TimeLimit limit = new(seconds: 15);

    public bool IsSuccess { get; private set; }

    public override IYieldObject Prepare()
    {
        SDK.I.ClearInitedPlatform();
        PassportSignIn.Use = PassportUse.None;
        LoginTrail.Note("On GSSDK Prepare!");
        limit.Start();
        DoLoginSDK();
        return base.Prepare();
    }

    public override void Update()
    {
        if (Prepared) return;

        if (limit.CheckExpired())
            OnSignedIn(isok: false, new(), default);
        else if (repeat.CheckExpired())
            DoLoginSDK();
    }

    public override IYieldObject Exit()
    {
        LoginTrail.Note("GSSDK Exit");
        return base.Exit();
    }

    void DoLoginSDK()
    {
        var binding = BindGameData.I;

        // The proof of a passport expires, so after a change of language, only the device's own sign-in is reused.
        bool reuses = binding.switchAccount || binding.switchLangeuageing && type == SDKLoginType.Anonymous;
        binding.switchLangeuageing = false;
        if (reuses)
        {
            ReuseSignIn(binding);
            return;
        }

        LoginTrail.Note($"On GSSDK Prepare DoLoginSDK {type}!");
        repeat.Start();
        var channel = type == SDKLoginType.Unknown ? SDKLoginType.Anonymous : type;
        SDK.I.Login(channel, OnSignedIn, LoginUserData.ForDevice(channel), refreshToken: true);
    }

    // The account and language screens restart the login with an existing sign-in.
    void ReuseSignIn(BindGameData binding)
    {
        binding.switchAccount = false;
        binding.sdkLoginType = type;
        LoginTrail.Note($"On GSSDK Prepare(switchAccount|switchLangeuageing) DoLoginSDK {type}!");
        var data = binding.userdata.loginType == SDKLoginType.Unknown ? LoginUserData.ForDevice(type) : binding.userdata;
        Report(isok: true, binding.userinfo ?? new() { UserId = userName, Token = password }, data);
    }

    void OnSignedIn(bool isok, SDKLoginUserInfo user, LoginUserData data)
    {
        if (Prepared) return;

        // Make sure that the data of a failed sign-in can't be reused like that of a successful one.
        BindGameData.I.userinfo = isok ? user : new() { UserId = SDK.I.Udid, Token = SDKAuth.AnonymousPassword };
        BindGameData.I.userdata = isok ? data : LoginUserData.ForDevice(SDKLoginType.Anonymous);
        LoginTrail.Note($"{type} Login {isok}!");
        if (!isok) D.Error("[GSSDK] Failed to login , error code: {0}", type);
        Report(isok, user, data);
    }

    void Report(bool isok, SDKLoginUserInfo user, LoginUserData data)
    {
        IsSuccess = isok;
        EventMgr.FireEvent(TEventType.SDKLogin, isok, user, data);
        Prepared = true;
    }
}

/// <summary>
/// Creates the request for the game server from the sign-in. If the sign-in has failed, the device's own account is used, but a player who
/// last used another account is asked first.
/// </summary>
public sealed class HLSDK : ConnectedHandler
{
    public HLSDK() => Subscribe(TEventType.SDKLogin, OnSignedIn);

    static void OnSignedIn(bool isok, SDKLoginUserInfo user, LoginUserData data)
    {
        LoginMgr.I.DeleteCacheByAction(CharacterAction.SDKLogin);
        if (isok)
        {
            LoginTrail.Note(" SDKLogin isok");
            LoginMgr.I.loginData.SignInAs(LoginAuthType.GetAuthType(data.loginType), user.UserId ?? "", user.Token ?? "");
            Authorize(isSDKLogin: true);
        }
        else if (LoginMgr.I.GetLastCharacter() is { } last && last.logintype != LoginAuthType.Anonymous)
        {
            ConfirmOtherCity();
        }
        else
        {
            ContinueAsDevice();
        }
    }

    /// <summary>
    /// The device's own account may have a different city from the linked account, and the device would keep using it from then on. After a
    /// mere connection problem, the player would think that everything was lost.
    /// </summary>
    static void ConfirmOtherCity() => LoginMsgBox.Show(
        LocalizationMgr.Get("MENU_warning_cap"), LocalizationMgr.Get("Login_linked_city_away"),
        new(LocalizationMgr.Get("MENU_reconnect_cap"), PlatformUtility.RestartGame),
        new(LocalizationMgr.Get("Login_other_city"), ContinueAsDevice),
        ButtonColorGroup.BlueBlue);

    static void ContinueAsDevice()
    {
        LoginTrail.Note("三方登录失败，使用匿名登录");
        LoginMgr.I.loginData.SignInAs(LoginAuthType.Anonymous, SDK.I.Udid, SDKAuth.AnonymousPassword);
        Authorize(isSDKLogin: false);
    }

    static void Authorize(bool isSDKLogin) => GSSwitchMgr.AddStage(new GSAuth(LoginMgr.I.GetCachedAuthReq(), isSDKLogin));
}
