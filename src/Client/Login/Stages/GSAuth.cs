namespace GameState;

/// <summary>
/// Requests the account, its characters and the list of servers from the game server. Tries up to three times, five seconds apart.
/// </summary>
public sealed class GSAuth(AuthReq request, bool isSDKLogin) : GSBase<HLAuth>
{
    const int MaxSends = 3;

    readonly TimeLimit limit = new(seconds: 5);
    int sends;

    /// <summary>The last answer that any of these stages has handled.</summary>
    public static AuthAck? authAck { get; private set; }

    public bool IsSuccess { get; private set; }

    public override IYieldObject Prepare()
    {
        LoginTrail.Note("GSAuth Prepare");
        MessageMgr.RegisterMsg<AuthAck>(LoginMgr.Listener, OnAuthReqAck);
        sends = 0;
        DoAuthLogin();
        LoadingModuleMgr.I.UpdatePreloadFlag(true);
        return base.Prepare();
    }

    public override void Update()
    {
        if (Prepared || !limit.CheckExpired()) return;

        if (sends < MaxSends)
            DoAuthLogin();
        else
            LoginMgr.ShowLogfailWindow(LoginFailEnum.GSAuthFail);
    }

    public override IYieldObject Exit()
    {
        LoginTrail.Note("GSAuth Exit");
        MessageMgr.UnregisterMsg(LoginMgr.Listener);
        return base.Exit();
    }

    void DoAuthLogin()
    {
        sends++;
        limit.Start();
        MessageMgr.Send(request);
        LoginTrail.Note("GSAuth Prepare End");
    }

    void OnAuthReqAck(AuthAck answer)
    {
        bool accepted = answer.errCode == ErrCodeSuccess;
        if (accepted) LoginMgr.I.StoreAccessToken(answer);

        // The answer to a repeated request is only used for its token.
        if (Prepared) return;

        LoginTrail.Note($"OnAuthAck:{answer.errCode}");
        LoginMsgBox.Dismiss();
        bool isUnbound = accepted && isSDKLogin && answer.characters.Count == 0;
        if (accepted) Accept(answer, isUnbound);

        authAck = answer;
        IsSuccess = accepted;
        EventMgr.FireEvent(TEventType.AuthLogin, accepted, answer.errCode, answer, isUnbound);
        Prepared = true;
    }

    static void Accept(AuthAck answer, bool isUnbound)
    {
        if (!isUnbound) LoginMgr.I.SetWhiteList(answer.servers);
        if (LogoLoading.LoginProgress == LoginProgress.GatewayConnected) LogoLoading.LoginProgress = LoginProgress.AuthSucceed;
    }
}

/// <summary>Decides how the player enters: with the last character, with a new one, or by choosing.</summary>
public sealed class HLAuth : ConnectedHandler
{
    public HLAuth() => Subscribe(TEventType.AuthLogin, OnAuthorized);

    void OnAuthorized(bool accepted, ErrCode code, AuthAck? answer, bool isUnbound)
    {
        BILog.Stage("loading_4");
        if (Logo.IsNeedShowNotice && !LoginMgr.I.IsInWhiteList(LoginMgr.AnyServer))
        {
            PopupManager.I.ShowDialog<UIPauseServerUpdate>(new UIPauseServerUpdateData { endTime = Logo.NoticeEndTime });
            return;
        }

        if (accepted && answer != null)
        {
            ChooseCharacter(answer);
        }
        else
        {
            LoginTrail.Note($"Bind Thrid SDK:{isUnbound}");
            LoginMgr.ShowLogfailWindow(LoginFailEnum.HLAuthFail);
        }

        if (AppInfo.Env is "dev" or "beta") WndMgr.Show<UIGmWindow>();
    }

    // SetAuthData fills the list of characters with the account's. If there is no last one, the account has none.
    static void ChooseCharacter(AuthAck answer)
    {
        LoginMgr.I.SetAuthData(answer);
        var last = LoginMgr.I.GetLastCharacter();
        if (last != null && LoginMgr.I.CanChooseCharacter)
            GSSwitchMgr.AddStage(new GSSelectRole());
        else
            LoginMgr.I.QueueLogin(last);
    }
}
