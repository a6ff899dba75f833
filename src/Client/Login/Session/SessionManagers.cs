using BuildingTechData = Dizi.Game.Data.BuildingTechData;

namespace GameState;

/// <summary>
/// Who starts with a session, a line each and in this order; the world map's modules stand in <see cref="MapModules"/>.
/// Every <see cref="SessionIns{T}"/> ends with it by itself.
/// </summary>
static class SessionManagers
{
    /// <summary>Called at the login answer, and again at every reconnect.</summary>
    public static void GameControlInit(LoginAck login)
    {
        LAllianceMgr.I.Init();
        LPlayer.I.Init(login);
        Deliveries.I.Init();
        LPlayerProp.I.Init();
        PlayerAssetsMgr.I.Init();
        LThroneWar.I.Init();
        // In this order, as the second announces a new castle level that the first holds.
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

    /// <summary>Sends the first requests, right after <see cref="GameControlInit"/>.</summary>
    public static void GameNetDatInit(long accountId)
    {
        // All that is answered is then read by the server's clock.
        GameTime.SyncServerTime();

        // What it brings is then in all that is asked for.
        Deliveries.I.SendAgain();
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

    /// <summary>Called when the scenes are loaded, behind the loading bar.</summary>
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
        DesktopNotices.I.Init();
        Homecoming.I.Init();
    }

    /// <summary>Called when play ends, with all its windows; the logout follows.</summary>
    public static void DeInitPlay() => Sessions.TakeDown(
        () => EventMgr.FireEvent(TEventType.PlayEnding),
        () => LogoLoading.ShowLoading(0),
        WndMgr.Clear,
        WndMgr.RemoveAllProxy,
        () => PopupManager.I.DisposeAllPopup());

    /// <summary>Called at a restart after the login answer, whether or not play was reached.</summary>
    public static void LogOut()
    {
        LoginMgr.I.Logout();
        Sessions.End();
        Sessions.TakeDown(
            MapModules.DeInit,
            () => AudioManager.Instance.Alive?.StopAll(),
            () => AudioManager.Instance.Alive?.ModifyOtherAudioChannelVolume(AudioConst.AUDIO_CHANNEL_SRC_VOLUME_TIME),
            GameAudio.UnInitialize,
            FPSSummary.Reset,
            NTimer.DeInit);
    }
}
