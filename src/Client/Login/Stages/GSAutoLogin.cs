namespace GameState;

/// <param name="characterData">Null asks for a new character on the recommended server.</param>
public sealed record AutoLoginData(CharacterData? characterData, AuthAck authAck);

/// <summary>
/// Logs in with a character, or creates one, and starts the session. Its message handlers stay registered after the stage has ended, so
/// that a reconnect starts the session again.
/// </summary>
public sealed partial class GSAutoLogin(AutoLoginData loginData) : GSBase<HLAutoLogin>
{
    readonly AuthAck auth = loginData.authAck;
    readonly TimeLimit answerLimit = new(seconds: 5);
    readonly TimeLimit dataLimit = new(seconds: 20);
    CharacterData? character = loginData.characterData;
    bool isAnswered;

    static CurrentLoginData Current => LoginMgr.I.loginData;

    public override IYieldObject Prepare()
    {
        LoginTrail.Note("GSAutoLogin: Prepare");
        LoginTrail.startTime = Clock.RealTime;

        // Not done after a reconnect: windows are open then, and the next one has to appear above them.
        WndMgr.ResetOrder();
        MessageMgr.RegisterMsg<LoginAck>(LoginMgr.Listener, OnLoginAck);
        MessageMgr.RegisterMsg<AccountAck>(LoginMgr.Listener, OnAccountAck);
        isAnswered = false;
        if (DoLogin())
            answerLimit.Start();
        else
            Prepared = true;
        LoadingModuleMgr.I.UpdatePreloadFlag(true);
        return base.Prepare();
    }

    public override void Update()
    {
        if (answerLimit.CheckExpired() || dataLimit.CheckExpired())
            LoginMgr.ShowLogfailWindow(LoginFailEnum.GSAutoLoginFail);
    }

    public override void Abort()
    {
        answerLimit.Stop();
        dataLimit.Stop();
        MessageMgr.UnregisterMsg<LoginAck>(LoginMgr.Listener);
        base.Abort();
    }

    /// <summary>Returns false if nothing was sent. In this case, a window tells the player why.</summary>
    bool DoLogin()
    {
        BILog.Stage("open");
        LoginMgr.IS_START_GAME_LOGIN = false;
        if (VerForceUpdateUtils.CheckVersionUpdate(AppInfo.Version, auth.clientVersion, isShowPanel: true)) return false;

        var request = character == null ? CreateNewRole(auth.recommandServer, "isFirstLogin") : Login(character);
        if (request == null) return false;

        if (LoginMgr.I.FindServerById(request.ServerId) is not { } server)
        {
            D.Error($"登录服务器不存在 serverID：{request.ServerId}");
            DiscardPendingAction();
            LoginMgr.ShowLogfailWindow(LoginFailEnum.LastServerIDFail);
            return false;
        }

        if (server.maintainEndTs > GameTime.Time)
        {
            PopupManager.I.ShowDialog<UIPauseServerUpdate>(
                new UIPauseServerUpdateData { endTime = server.maintainEndTs, ServerID = server.serverID });
            return false;
        }

        Current.username = request.Name;
        Current.serverid = server.serverID;
        Current.servername = server.name;
        MessageMgr.Send(request.Message);
        return true;
    }

    void OnLoginAck(LoginAck answer)
    {
        if (isAnswered && !GameReconnectState.IsReconnecting) return;

        isAnswered = true;
        answerLimit.Stop();
        LoginMsgBox.Dismiss();
        LoginTrail.Note($"OnLoginAck:{answer.errCode}");
        bool accepted = answer.errCode == ErrCodeSuccess;
        if (accepted)
            AcceptLogin(answer);
        else
            HandleRefusal(answer);

        // Set this before the session starts. Otherwise, a manager that throws would keep the next stage from starting.
        Prepared = true;
        EventMgr.FireEvent(TEventType.CharacterLogin, accepted, answer.errCode, answer);
        if (accepted) OnLoginSuccess(answer);
    }

    void AcceptLogin(LoginAck answer)
    {
        dataLimit.Start();
        LoginMgr.I.SaveLastLoginServerId(Current.serverid);
        Current.playerid = answer.playerID;
        if (LogoLoading.LoginProgress == LoginProgress.AuthSucceed)
            LogoLoading.LoginProgress = LoginProgress.GameServerLoginSucceed;
    }

    void HandleRefusal(LoginAck answer)
    {
        D.Error("Failed to login errorCode:{0} serverID:{1}  serverName:{2}", answer.errCode, Current.serverid, Current.servername);
        DiscardPendingAction();
    }

    // Otherwise, every later start would repeat the action.
    void DiscardPendingAction()
    {
        if (character is not { action: not CharacterAction.None }) return;

        LoginMgr.I.DeleteCacheByAction(character.action);
        LoginMgr.I.SaveAccounts();
    }

    void OnLoginSuccess(LoginAck answer)
    {
        LoginTrail.Note("Init Control");
        SessionManagers.GameControlInit(answer);
        LoginTrail.Note("Init Net");
        SessionManagers.GameNetDatInit(auth.accountID);
        EventMgr.FireEvent(TEventType.LoginSucceed);

        LoginTrail.Note("Init characterData");
        if (character == null)
            character = LoginMgr.I.CreatCharacterByLoginData();
        else if (character.action != CharacterAction.None)
            LoginMgr.I.PerfectCharacterInfo(character);
        LoginMgr.I.UpdateSessionID(answer.sessionId);

        FPSSummary.RecordFPS();
        FPSSummary.RecordFPSDetial();
        SDK.I.AddSessionCallbackParameter(SDK.I.Udid, $"{answer.playerID}");
        SDK.I.TraceLogin();
        LoginTrail.Note("OnLoginSuccess end");

        // Nothing reads this setting.
        GamePlayerPrefs.Set("Alliance_War_Territory_List_Tips_Red", true);
    }
}

public sealed class HLAutoLogin : ConnectedHandler
{
    public HLAutoLogin()
    {
        Subscribe(TEventType.CharacterLogin, OnCharacterLogin);
        Subscribe(TEventType.PlayerInfoReceived, OnPlayerInfo);
    }

    static void OnPlayerInfo()
    {
        FPS.CheckGameCaton("HLAutoLogin=====74");
        LoginMsgBox.Dismiss();
        GSSwitchMgr.AddStage(new GSFTE());
        BILog.Stage("loading_6");
    }

    static void OnCharacterLogin(bool accepted, ErrCode code, LoginAck answer)
    {
        BILog.Stage("loading_5");
        if (accepted)
            LoginMgr.I.Login(answer);
        else if (code == ErrCodePfLoginFail)
            ShowBan(code);
        else
            LoginMgr.ShowLogfailWindow(LoginFailEnum.HLAutoLoginFail);
    }

    // The box stays open, since there is only an endless loading screen behind it.
    static void ShowBan(ErrCode code) => LoginMsgBox.Show(
        LocalizationMgr.Get("System_Banned_Info_Title"), LocalizationMgr.Format("System_Banned_Info_Content", code),
        new(LocalizationMgr.Get("System_Banned_Info_Cap"), ContactSupport) { isClickAutoClose = false });

    static void ContactSupport()
    {
        if (!AIhelpService.Instance.IsOpen)
        {
            PlatformUtility.QuitGame();
            return;
        }

        LogoLoading.ShowLoading(0);
        SDK.I.UpdateSupportUser();
        AIhelpService.Instance.ShowFAQs();
    }
}
