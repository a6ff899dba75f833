using System.Net.Sockets;

namespace GameState;

/// <summary>The first stage of every login. Connects to the game server, and starts loading modules and scenes in the meantime.</summary>
public sealed class GSGateway : GSBase<HLGateway>
{
    readonly TimeLimit limit = new(seconds: 10);

    public bool IsSuccess { get; private set; }

    public override IYieldObject Prepare()
    {
        GameConfig.IsLoading = true;
        AudioManager.EnabelAudioListener(true);
        GameAudio.PlayAudioInQ5R8(AudioConst.LOADING_BG);
        LoginTrail.Note("GSGateway Prepare");
        LogoLoading.LoadingTipsActive(true);
        LogoLoading.ShowLoading(0, resetFakeProgress: false);
        ReconnectManager.I.ShowNetReconnectMark(true);

        limit.Start();
        DoConnectGate();
        LSwitchMgr.I.Init();
        LoadingModuleMgr.I.Init();
        LoadingModuleMgr.I.LoadScene(null);
        return base.Prepare();
    }

    public override void Update()
    {
        if (!Prepared && limit.CheckExpired()) LoginMgr.ShowLogfailWindow(LoginFailEnum.GSGatewayFail);
    }

    public override IYieldObject Exit()
    {
        ReconnectManager.I.ShowNetReconnectMark(false);
        return base.Exit();
    }

    void DoConnectGate()
    {
        LoginTrail.Note($"GSGateway ConnectGate {GSStateUtil.GateAddress}");
        GSStateUtil.Connect(GSStateUtil.GateAddress, ConnectGateCallBack);
    }

    void ConnectGateCallBack(SocketError code)
    {
        if (Prepared) return;

        LoginTrail.Note($"On Connect gateway back! {code}");
        IsSuccess = code == SocketError.Success;
        if (IsSuccess && LogoLoading.LoginProgress == LoginProgress.EntranceFetched)
            LogoLoading.LoginProgress = LoginProgress.GatewayConnected;
        LoginMsgBox.Dismiss();
        EventMgr.FireEvent(TEventType.GatewayLogin, IsSuccess, code);
        Prepared = true;
    }
}

/// <summary>Chooses the sign-in channel: that of the last character on this device, or else the stored one.</summary>
public sealed class HLGateway : GSHandler
{
    public HLGateway() => Subscribe(TEventType.GatewayLogin, OnConnected);

    static void OnConnected(bool isSuccess)
    {
        BILog.Stage("loading_3");
        if (!isSuccess)
        {
            LoginTrail.Note("On HLGateway GatewayLogin isokfalse");
            LoginMgr.ShowLogfailWindow(LoginFailEnum.HLGatewayFail);
        }
        else if (LoginMgr.I.GetLastCharacter() is { } last)
        {
            SignInAs(last);
        }
        else
        {
            SignInAsDevice();
        }
    }

    static void SignInAs(CharacterData last)
    {
        var type = LoginAuthType.GetSDKLoginType(last.logintype);
        LoginTrail.Note($"sdk login now_type {type}");
        if (type == SDKLoginType.Unknown)
        {
            LoginTrail.Error($"Failed to find SDKLoginType, error code: {type}  role.logintype {last.logintype}");
            LoginMgr.ShowLogfailWindow(LoginFailEnum.SDKLoginFail);
            return;
        }

        GSSwitchMgr.AddStage(new GSSDK(type, last.username, last.password));
        LoginMgr.I.loginData.logintype = last.logintype;
    }

    static void SignInAsDevice()
    {
        LoginTrail.Note("On HLGateway GatewayLogin isok（Anonymous）!");
        BindGameData.I.switchLangeuageing = false;
        var device = LoginUserData.ForDevice(SDK.I.GetSavedLoginType());
        GSSwitchMgr.AddStage(new GSSDK(device.loginType, device.passport, device.password));
        LoginMgr.I.loginData.SignInAs(LoginAuthType.Anonymous, device.passport, device.password);
    }
}
