namespace Script.Logo;

/// <summary>Boots the game, from the first frame to the first stage of the login, and drives the main loop.</summary>
public sealed partial class Logo : Component
{
    const int MaxEntranceTries = 3;
    const float EntranceRetrySeconds = 3;

    SceneObject? deepUIRoot;
    GameEngine.Engine? engine;

    /// <summary>Object that carries this component. It survives scene changes.</summary>
    public static SceneObject? LogoRoot { get; private set; }

    public static bool DeepUIIsInit { get; private set; }

    /// <summary>Restarts the boot from the beginning, unless the modules are already running.</summary>
    public void RestartBoot()
    {
        if (!Main.Inited) OnStart();
    }

    protected override void OnCreate()
    {
        LogoRoot = SceneObject;
        LogoRoot.KeepOnLoad();
        deepUIRoot = Scenes.Find("DeepUI");

        engine = new GameEngine.Engine();
        GameEngine.LogManager.getSingletonPtr().setLogDetail(GameEngine.LoggingLevel.LL_NORMAL);
        GameEngine.ObjectManager.getSingletonPtr().getCreator()
            .replaceFactory(Game.GCPlayerFactory.FACTORY_TYPE_NAME, new Game.GCPlayerFactory());
        ProcessDeepLinkMgr.Init();
    }

    protected override async void OnStart()
    {
        try
        {
            await GameBoot();
        }
        catch (Exception failure)
        {
            D.Error(failure);
            ShowBootFailure(failure);
        }
    }

    protected override void OnUpdate()
    {
        Main.Update();
        engine?.update();
    }

    protected override void OnLateUpdate() => Main.LateUpdate();

    protected override void OnPause(bool paused)
    {
        D.Log("OnApplicationPause: Pause status {0}", paused);
        if (!Main.Inited) return;

        GameConfig.IsAppRunBackground = paused;
        if (paused)
            EventMgr.FireEvent(TEventType.ApplicationPause);
        else
            EventMgr.FireEvent(TEventType.ApplicationResume, ConnectionWatch.DurationSinceLastAppPause);
        FBTrackEvent.I.ActivateApp(paused);
    }

    protected override void OnDestroy()
    {
        Entrance.OnEntrance -= OnEntranceReply;
        engine?.destroy();
        Main.DeInit();
    }

    async Task GameBoot()
    {
        LogoLoading.ShowLoading(0);
        await Wait.NextFrame;

        InitDeviceIdentifiers();
        InitPopups();
        if (AppInfo.Env == "dev") await SceneObject.Get<AccountPicker>("ChangeAccount").Show();
        InitRuntimeEnvironment();
        await Boot();
    }

    void InitPopups()
    {
        if (deepUIRoot == null)
        {
            D.Error("Missing DeepUI for The Logo Scene");
        }
        else if (!DeepUIIsInit)
        {
            PopupManager.I.Init(deepUIRoot);
            DeepUIIsInit = true;
        }
    }

    void InitRuntimeEnvironment()
    {
        FPS.CheckGameCaton("LogoBoot=====16");
        InitBasicSDK();
        App.TargetFrameRate = GameQuality.LockMaxFPS_Height;
        Entrance.OnEntrance -= OnEntranceReply;
        Entrance.OnEntrance += OnEntranceReply;
        UIActionMgr.Init();
        FPS.CheckGameCaton("LogoBoot=====39");
    }

    async Task Boot()
    {
        Reach("loading_0", "LogoBoot=====84");
        await RequestEntrance();
        FPS.CheckGameCaton("LogoBoot=====89");

        await InitVerRes();
        Reach("loading_1", "LogoBoot=====94");

        if (!IsNeedVerForceUpdate && !IsShowLoadResFail)
        {
            HotPatches.InitPatch();
            HotPatches.OnDownloadOver(remoteDynamicConfigCodeVersion);
        }

        BILogInfo.UpdateFTEStageParameter("PatchCode End");
        FPS.CheckGameCaton("LogoBoot=====100");

        Main.Init(OnBootFinished);
    }

    async Task RequestEntrance()
    {
        for (int tries = 1; Entrance.NeedDoEntranceReq && tries <= MaxEntranceTries; tries++)
        {
            await Entrance.EntranceReq();
            if (!Entrance.NeedDoEntranceReq)
            {
                InitSDK();
                if (LogoLoading.LoginProgress == LoginProgress.None)
                    LogoLoading.LoginProgress = LoginProgress.EntranceFetched;
            }
            else if (tries > 1)
            {
                LogoLoading.ToggleNetworkErrorMark(true);
                await Wait.RealSeconds(EntranceRetrySeconds);
                LogoLoading.ToggleNetworkErrorMark(false);
            }
        }

        if (Entrance.NeedDoEntranceReq) throw new LoginTimeOutException();
    }

    void OnBootFinished()
    {
        if (IsNeedVerForceUpdate || IsShowLoadResFail) return;

        if (IsNoEntrance)
        {
            ShowNoEntrancePanel();
            return;
        }

        Reach("loading_2", "LogoBoot=====127");
        GSSwitchMgr.AddStage(new GSGateway());
    }

    static void Reach(string stage, string checkpoint)
    {
        D.Log($"{stage}+++++++++++++");
        BILog.Stage(stage);
        FPS.CheckGameCaton(checkpoint);
    }
}
