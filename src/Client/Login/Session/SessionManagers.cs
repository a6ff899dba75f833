using BuildingTechData = Dizi.Game.Data.BuildingTechData;

namespace GameState;

/// <summary>
/// Starts the managers that a session needs, in a fixed order. The world map's modules are in <see cref="MapModules"/>.
/// Every <see cref="SessionIns{T}"/> ends automatically with the session.
/// </summary>
static class SessionManagers
{
    /// <summary>Called when the login is accepted, and again after every reconnect.</summary>
    public static void GameControlInit(LoginAck login)
    {
        LAllianceMgr.I.Init();
        LPlayer.I.Init(login);
        RequestOutbox.I.Init();
        LPlayerProp.I.Init();
        PlayerAssetsMgr.I.Init();
        LThroneWar.I.Init();
        // Keep this order: the first stores a new level of the castle before the second announces it.
        BuildingTechData.I.Init();
        LSkill.I.Init();
        TechLappingData.I.Init();
        BuildSeatData.I.Init();
        AIGuidManage.I.Init();
        LFriend.I.Init();
        LEvolution.I.Init();
        LSetting.I.Init().SetByStep(LSetting.SetStep.SetStep1);
        LAccount.I.Init();
        LUnifyPlayerInfoCache.I.Init();
        LEnergyGauge.I.Init();
        LBuildingManager.I.Init();
        LWallFlag.I.Init();
        BuffMgr.I.Init();
        LRecon.I.Init();
        LSocial.Init();
        LKorvNews.I.Init();
        AllianceTechMgr.I.InitData();
        AllianceMobilizeMgr.I.InitData();
        SubShopMgr.I.InitData();
        TaskMgr.I.InitData();
        CampTiesMgr.I.InitData();
        EngineTables.InitData();
        MonthCardMgr.initItemExData();
        LMapEntityShowFilter.I.Init();
        if (!Q5R8Config.I.IsQ5R8) LFeed.I.Init();
        LRandomMap.I.Init(login.serverId);
        DragonData.I.RegMsg();
    }

    /// <summary>Requests the player's data, right after <see cref="GameControlInit"/>.</summary>
    public static void GameNetDatInit(long accountId)
    {
        // Send this first, so that the answers to the following requests are handled with the server's time.
        GameTime.SyncServerTime();

        // Send these before the following requests, whose answers then include the results.
        RequestOutbox.I.Resend();
        MessageMgr.Send(new AssetReq());
        MessageMgr.Send(new PlayerInfoReq());
        LoginTrail.Note("PlayerInfoReq");
        LSkill.I.RequestAllSkills();
        BuffMgr.I.GetBuff();
        MessageMgr.Send(new KillOrderReq());
        MessageMgr.Send(new CityReq());
        MessageMgr.Send(new SoldierFruitReq());
        ReinforceGameData.I.DoReinforceInfoReq();
        MessageMgr.Send(new PowerReq());
        MessageMgr.Send(new PropReq());
        MessageMgr.Send(new FunctionSwitchReq());
        LSocialReportMgr.I.ReqBasicMsg();
        if (!Q5R8Config.I.IsQ5R8)
        {
            LPlayer.I.UnLockFrameListReq();
            LPlayer.I.DoPlayerCounterReq();
            MessageMgr.Send(new UnLockAvatarListReq());
            MessageMgr.Send(new WatchTowerReq());
        }

        MessageMgr.Send(new AccountReq { accountId = accountId });
    }

    /// <summary>Called when the scenes are loaded, while the loading screen is still shown.</summary>
    public static void InitDataHolders()
    {
        HeroGameData.I.Init();
        ReconGameData.I.Init();
        RallyGameData.I.Init();
        ActivityGameData.I.Init();
        ReinforceGameData.I.Init();
        AllianceGameData.I.Init();
    }

    /// <summary>Called just before the main screen opens.</summary>
    public static void InitPlay()
    {
        RankNewMgr.I.InitData();
        if (!Q5R8Config.I.Map_Delay_Init) MapModules.InitWorld();
        ActivityMgr.I.Init();
        LFavorites.I.Init();
        WorldSituationMgr.I.InitData();
        ChapterTaskGameData.I.InitData();
        DragonData.I.Init();
        DesktopNotifications.I.Init();
        AbsenceReport.I.Init();
    }

    /// <summary>Called when play ends, before the logout.</summary>
    public static void DeInitPlay() => Sessions.TearDown(
        () => EventMgr.FireEvent(TEventType.PlayEnding),
        () => LogoLoading.ShowLoading(0),
        WndMgr.Clear,
        WndMgr.RemoveAllProxy,
        () => PopupManager.I.DisposeAllPopup());

    /// <summary>Called on a restart if the login has been accepted, even if the player never entered the game.</summary>
    public static void LogOut()
    {
        LoginMgr.I.Logout();
        Sessions.End();
        Sessions.TearDown(
            MapModules.DeInit,
            () => AudioManager.Instance.Alive?.StopAll(),
            () => AudioManager.Instance.Alive?.ModifyOtherAudioChannelVolume(AudioConst.AUDIO_CHANNEL_SRC_VOLUME_TIME),
            GameAudio.UnInitialize,
            FPSSummary.Reset,
            NTimer.DeInit);
    }
}
