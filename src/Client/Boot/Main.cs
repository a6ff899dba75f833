namespace Script.Logo;

/// <summary>Starts and updates the client's modules, each in a fixed order.</summary>
public static class Main
{
    /// <summary>In the order in which they start.</summary>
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
        ("stage audio", () => Dizi.AudioMgr.Initialize("AudioRoot1")),
        ("stages", Dizi.GameInstance.Init),
        ("message tables", PType.RegisterAll),
    ];

    /// <summary>Whether all modules are running. <see cref="ReStart"/> doesn't end them.</summary>
    public static bool Inited { get; private set; }

    /// <summary>Starts all modules. If one fails, throws an exception that names it.</summary>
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

    /// <summary>
    /// Ends the session, if there is one, and returns to the gateway stage. The process and the modules keep running.
    /// </summary>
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
