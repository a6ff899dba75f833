using Skeln.Act;
using DataRedPoint = GameEngine.DataRedPoint;
using RedPointManager = GameEngine.RedPointManager;

namespace GameState;

/// <summary>The game itself: opens the main screen and stays current until a restart.</summary>
public sealed class GSGamePlay : GSBase<HLGamePlay>
{
    /// <summary>Preloaded, so that they open without delay.</summary>
    static readonly string[] resourcePreLoadList =
    [
        ResourceDict.UIWndQ5R8("GameChapter/Chapter1"),
        ResourceDict.UIWndQ5R8("GameChapter/Chapter2"),
        ResourceDict.UIWndQ5Dizi("Level/UILevel"),
        ResourceDict.UIWndQ5Dizi("Settlement/UISettlement"),
    ];

    /// <summary>Delay before starting systems that aren't needed immediately.</summary>
    const float LateStartSeconds = .1f;

    int lateStartTimer;
    bool isHudLoaded;

    /// <summary>True once the main screen is shown and the deferred systems have started. False again when a restart begins.</summary>
    public bool IsReady => isHudLoaded && lateStartTimer == NTimer.TIMER_ID_NULL && Status == GSStatus.Enter;

    public override IYieldObject Prepare()
    {
        LoginTrail.Note("GSGamePlay Prepare");
        FPS.CheckGameCaton("start gameplay init manager =====136");
        WndMgr.Get_UIAndProxy(nameof(UIMapWidgets))?.sceneObject.Alive?.Active = false;
        LAdventure.I.OnEnterGame();
        SessionManagers.InitPlay();
        GameConfig.IsLoading = false;
        FPS.CheckGameCaton("end gameplay init manager =====137");

        lateStartTimer = NTimer.CountDown(LateStartSeconds, StartDeferredSystems);
        LoginTrail.durationTime = Clock.RealTime - LoginTrail.startTime;
        Prepared = true;
        return base.Prepare();
    }

    public override IYieldObject Enter()
    {
        LoginMgr.LoginFailCount = 0;
        FPS.SetEnterGameInfo();
        foreach (string path in resourcePreLoadList.Where(ResourceMgr.Exists))
            ResourceMgr.LoadSceneObjectAsync(path, (_, loaded, _, _) => ResourceMgr.UnloadToPool(path, loaded, -1));

        var hud = WndMgr.AddProxy<UIMainPopup>();
        if (hud.IsLoading)
            hud.UILoaded += OnLoadUiMain;
        else
            OnLoadUiMain();

        BILog.Stage("loading_8");
        return base.Enter();
    }

    public override void Update()
    {
        ActMgr.Update(Clock.Delta);
        LBattle.I.Update(Clock.Delta);
        LPlayer.I.Update();
    }

    public override IYieldObject Exit()
    {
        NTimer.Destroy(lateStartTimer);
        SessionManagers.DeInitPlay();
        return base.Exit();
    }

    public override void Abort()
    {
        isHudLoaded = false;
        base.Abort();
    }

    /// <summary>Returns the object that a red dot is attached to; null if it isn't found.</summary>
    public static SceneObject? OnFindObjectFun(DataRedPoint data)
    {
        if (data.getUIName() is not { Length: > 0 } name) return null;

        var game = typeof(GSGamePlay).Assembly;
        var type = game.GetType($"UI.{name}") ?? game.GetType(name);
        var popup = type == null ? null : PopupManager.I.FindPopup(type);
        var window = popup != null ? popup.SceneObject : WndMgr.Get_UIAndProxy(name)?.sceneObject;
        return window.Alive?.FindChild(data.getPath() ?? "");
    }

    void StartDeferredSystems()
    {
        lateStartTimer = NTimer.TIMER_ID_NULL;
        WorldSwitchMgr.I.ShowWorldType = WorldTypeEnum.CITY;
        if (Q5R8Config.I.Map_Delay_Init) MapDelayInitMgr.I.InitMap();
        ShopMgr.I.InitData();
        InitRedPoint();
    }

    void InitRedPoint()
    {
        var dots = RedPointManager.getSingletonPtr();
        dots.setResource(ResourceMgr.LoadResource<SceneObject>(ResourceDict.UIWndQ5R8("Public/Common/Red_node"), isClone: false));
        dots.setFindObjectFun(OnFindObjectFun);
    }

    void OnLoadUiMain()
    {
        isHudLoaded = true;
        AudioManager.Instance.Alive?.StopAudioChannel(AudioChannelType.LOADING);
        AudioManager.EnabelAudioListener(false);
        if (LAdventure.I.IsAdventureAckBack) MapManager.I.MapOperationIsFirstInGame(active: false);
        LoginTrail.Note("UIMain Loaded");

        CloudEffectManager.I.PlayerCloudEffect(PlayCloudEffectType.Open, openShop: true);
        LogoLoading.HideLoading();
        LogoLoading.LoadingTipsActive(false);

        GameQuality.ChangeLockMaxFPS();
        BILogInfo.ClearBIFTEInfo();
        BILogInfo.ClearBIMsgInfo();
        SavedFileNotice.Show();
    }
}

/// <summary>Reports a lost connection, unless the game is paused, restarting or reconnecting already.</summary>
public sealed class HLGamePlay : GSHandler
{
    bool paused;
    bool restarting;

    public HLGamePlay()
    {
        Subscribe(TEventType.ApplicationPause, OnPaused);
        Subscribe(TEventType.ApplicationResume, OnResumed);
        Subscribe(TEventType.ApplicationRestart, OnRestarting);
        Subscribe(TEventType.GatewayDisconnect, OnDisconnected);
    }

    void OnPaused() => paused = true;

    // The client doesn't reconnect after a login on another device, so report one that happened during the pause.
    void OnResumed()
    {
        paused = false;
        if (GameNetUtils.KickoutIsOtherLogin) Report(ReconnectEnum.KickoutIsOtherLogin);
    }

    void OnRestarting() => restarting = true;

    void OnDisconnected() => Report(
        GameNetUtils.KickoutIsOtherLogin ? ReconnectEnum.KickoutIsOtherLogin : ReconnectEnum.SeverBreakReally);

    void Report(ReconnectEnum reason)
    {
        if (!paused && !restarting && !GameReconnectState.IsReconnecting) EventMgr.FireEvent(TEventType.TryReconnect, reason);
    }
}
