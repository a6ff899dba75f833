namespace Script.Logo;

/// <summary>Starts the client's modules and ticks them, each in a fixed order.</summary>
public static class Main
{
    /// <summary>In the order of their start: each may use those above it.</summary>
    internal static readonly (string Name, Action Init)[] Modules =
    [
        ("main-thread queue", ThreadMgr.Init),
        ("event bus", EventMgr.Initialize),
        ("network", NetMgr.Init),
        ("texts", () => LocalizationMgr.Init("Res/i18n/", update: true)),
        ("window roots", UIMgr.Initialize),
        ("scenes", GameSceneMgr.Init),
        ("input", InputMgr.Init),
        ("message bus", MessageMgr.Init),
        ("game server link", GameServer.Init),
        ("frame callbacks", FrameUpdateMgr.Init),
        ("platform information", () => PlatformInfo.I.Init()),
        ("translation", TranslationMgr.Init),
        ("audio", () => AudioManager.Initialize("AudioRoot")),
        ("window stack", WndMgr.Initialize),
        ("guides", GuideConfig.WatchWindows),
        ("login", () => LoginMgr.I.Init()),
        ("purchases", () => LPay.I.Init()),
        ("server clock", GameTime.Init),
        ("connection watch", ConnectionWatch.Init),
        ("kick-out notices", GameNetUtils.Init),
        ("frame-rate statistics", FPSSummary.Init),
        ("event tracker", () => FBTrackEvent.I.Init()),
        ("log upload", () => LogMgr.I.Init()),
        ("reconnection", () => ReconnectManager.I.Init()),
        ("formation audio", () => Dizi.AudioMgr.Initialize("AudioRoot1")),
        ("formation game", Dizi.GameInstance.Init),
        ("message tables", PType.RegisterAll),
    ];

    /// <summary>Whether all modules are running. A restart doesn't change that.</summary>
    public static bool Inited { get; private set; }

    /// <summary>Starts all modules. Throws, with the name of the module, when one of them fails.</summary>
    public static void Init(Action? onInitOver)
    {
        FPS.CheckGameCaton("Main=====106");
        foreach (var (name, init) in Modules)
        {
            try
            {
                init();
            }
            catch (Exception failure)
            {
                throw new InvalidOperationException($"The module \"{name}\" failed to start: {failure.Message}", failure);
            }
        }

        Inited = true;
        FPS.CheckGameCaton("Main=====113");
        onInitOver?.Invoke();
    }

    public static void DeInit() => Inited = false;

    public static void Update()
    {
        if (!Inited) return;

        GSSwitchMgr.Update();
        NetMgr.Update();
        ThreadMgr.FixedUpdate();
        InputMgr.Update();
        UIActionMgr.Update();
        FrameUpdateMgr.RenderingUpdate(Clock.Delta);
        ConnectionWatch.Update();
        FrameUpdateMgr.FixedUpdate(Clock.Delta);
        FPSSummary.Update();
        WindowKeys.Update();
    }

    public static void LateUpdate()
    {
        if (!Inited) return;

        GSSwitchMgr.LateUpdate();
        FrameUpdateMgr.LateUpdate(Clock.Delta);
    }

    /// <summary>Goes back to the gateway stage, within this process. The modules stay; what belongs to the login is cleared.</summary>
    public static void ReStart()
    {
        EventMgr.FireEvent(TEventType.ApplicationRestart);
        GSSwitchMgr.AbortCurrentStage();
        GSSwitchMgr.DropQueuedStages();
        GameNetUtils.ClearKickoutReasonFlag();
        LogoLoading.ClearProgress();
        BILog.UpdateBIEventId();
        LAdventure.I.ClearAdventureAck();
        LPay.I.Clear();

        if (LoginMgr.I.IsLogin) GSSwitchMgr.AddStage(new GSLogout());
        GSSwitchMgr.AddStage(new GSGateway());
    }
}
