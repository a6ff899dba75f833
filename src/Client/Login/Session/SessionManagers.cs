using Dizi.UI;
using Game.Data;
using Game.Level;
using Game.Map;
using Game.Sprite;
using Game.Sprite.Fight;
using Guide;
using q5;
using Q5;
using Skeln.Act;
using Skeln.Map;

namespace GameState;

/// <summary>
/// Who starts and stops with a session, a line each and in this order. Whatever a manager keeps of a player, its line
/// in <see cref="LogOut"/> or <see cref="DeInitPlay"/> must drop. The world map's modules stand in <see cref="MapModules"/>.
/// </summary>
static class SessionManagers
{
    /// <summary>At the login answer, and again at every reconnect.</summary>
    public static void GameControlInit(LoginAck login)
    {
        LAllianceMgr.I.Init();
        LPlayer.I.Init(login);
        LPlayerProp.I.Init();
        PlayerAssetsMgr.I.Init();
        LThroneWar.I.Init();
        LSkill.I.Init();
        Dizi.Game.Data.GameData.BuildingTech.Init();
        GameData.I.TechLapping.Init();
        GameData.I.BuildSeat.Init();
        AIGuidManage.I.Init();
        LFriend.I.Init();
        LEvolution.I.Init();
        LSetting.I.Init().SetByStep(LSetting.SetStep.SetStep1);
        LUnifyPlayerInfoCache.I.Init();
        LEnergyGauge.I.Init();
        LBuildingManager.I.Init();
        LWallFlag.I.Init();
        BuffMgr.I.Init();
        LRecon.I.Init();
        LSocial.I.Init();
        AllianceTechMgr.I.InitData();
        AllianceMobilizeMgr.I.InitData();
        SubShopMgr.I.InitData();
        TaskMgr.I.InitData();
        CampTiesMgr.I.InitData();
        EngineTables.InitData();
        LMapEntityShowFilter.I.Init();
        if (!Q5R8Config.I.IsQ5R8) LFeed.I.Init();
        LRandomMap.I.Init(login.serverId);
    }

    /// <summary>The first requests, right after that.</summary>
    public static void GameNetDatInit(long accountId)
    {
        MessageMgr.Send(new AssetReq());
        MessageMgr.Send(new PlayerInfoReq());
        LoginTrail.Note("PlayerInfoReq");
        LSkill.I.RequestAllSkills();
        BuffMgr.I.GetBuff();
        MessageMgr.Send(new KillOrderReq());
        MessageMgr.Send(new CityReq());
        MessageMgr.Send(new SoldierFruitReq());
        MessageMgr.Send(new ReinforceInfoReq());
        MessageMgr.Send(new PowerReq());
        MessageMgr.Send(new PropReq());
        LSocialReportMgr.I.ReqBasicMsg();
        GameTime.SyncServerTime();
        if (!Q5R8Config.I.IsQ5R8)
        {
            LPlayer.I.UnLockFrameListReq();
            LPlayer.I.DoPlayerCounterReq();
            MessageMgr.Send(new UnLockAvatarListReq());
            MessageMgr.Send(new WatchTowerReq());
        }
        MessageMgr.Send(new AccountReq { accountId = accountId });
    }

    /// <summary>When the scenes are loaded, behind the loading bar.</summary>
    public static void InitDataHolders()
    {
        GameData.I.HeroData.Init();
        GameData.I.ReconData.Init();
        GameData.I.RallyData.Init();
        GameData.I.ActivityData.Init();
        GameData.I.ReinforceData.Init();
        GameData.I.AllianceData.Init();
    }

    /// <summary>Just before the main screen opens.</summary>
    public static void InitPlay()
    {
        RankNewMgr.I.InitData();
        if (!Q5R8Config.I.Map_Delay_Init) MapModules.InitWorld();
        ActivityMgr.I.Init();
        LFavorites.I.Init();
        WorldSituationMgr.I.InitData();
        ChapterTaskGameData.I.InitData();
        DragonData.I.Init();
    }

    /// <summary>When play ends; the logout follows.</summary>
    public static void DeInitPlay() => TakeDown(
        RankNewMgr.I.UninitData,
        QuitBattle,
        Dizi.GameLevelMgr.I.DisposeArmy,
        ActivityMgr.I.DeInit,
        LFavorites.I.DeInit,
        UIBubbleTipsMgr.I.UnInit,
        ShopMgr.I.UnInitData,
        Q5R8Config.I.Map_Delay_Init ? MapDelayInitMgr.I.UnInit : MapModules.DeInitWorld,
        FloatTips.I.DeInit,
        () => WndMgr.RemoveProxy(nameof(UILevelBlood)),
        PowerFloatTips.I.DeInit,
        BuffActiveSuccTips.I.DeInit,
        FightManager.I.DeInit,
        () => LogoLoading.ShowLoading(0, true, "", true),
        WndMgr.Clear,
        WndMgr.RemoveAllProxy,
        () => PopupManager.I.DisposeAllPopup(),
        DragonData.I.DeInit,
        ChapterTaskGameData.I.DeInitData);

    /// <summary>At a restart after the login answer, whether or not play was reached.</summary>
    public static void LogOut() => TakeDown(
        ShopDataLoadingMgr.I.UnInitData,
        LoginMgr.I.Logout,
        SpriteManager.I.Dispose,
        GameData.I.LineUpData.Dispose,
        GameData.I.FightHeroData.Dispose,
        GameData.I.MapData.Dispose,
        GameData.I.UnlockData.Dispose,
        GameData.I.LevelData.Dispose,
        GameLevelManager.I.Dispose,
        Game.Effect.EffectManager.I.Dispose,
        BuffManager.I.Dispose,
        global::Common.Cache.ObjectPoolManager.I.Dispose,
        () => AudioManager.Instance.Alive?.StopAll(),
        WorldSwitchMgr.I.Dispose,
        MapManager.I.UnInit,
        GameData.I.MergeGameData.Dispose,
        GameData.I.GMData.Dispose,
        LSetting.I.DeInit,
        LPlayer.I.DeInit,
        LPlayerProp.I.DeInit,
        LAllianceMgr.I.DeInit,
        PlayerAssetsMgr.I.DeInit,
        LThroneWar.I.DeInit,
        LRecon.I.DeInit,
        LSkill.I.DeInit,
        Dizi.Game.Data.GameData.BuildingTech.Dispose,
        GameData.I.TechLapping.Dispose,
        GameData.I.BuildSeat.Dispose,
        AIGuidManage.I.DeInit,
        LFriend.I.DeInit,
        LEvolution.I.DeInit,
        GameAudio.UnInitialize,
        NTimer.DeInit,
        GuideMgr.I.DeInit,
        LUnifyPlayerInfoCache.I.DeInit,
        OtherPlayerHeadCache.I.Clear,
        LMail.I.DeInit,
        BuffMgr.I.DeInit,
        LWallFlag.I.DeInit,
        LBuildingManager.I.DeInit,
        LEnergyGauge.I.DeInit,
        MarchLineManager.I.DeInit,
        Render.EffectManager.I.DeInit,
        ActMgr.DeInit,
        ActorMgr.DeInit,
        RMap.DeInitMapMgr,
        MapMgr.DeInit,
        LSocial.I.Reset,
        AllianceTechMgr.I.UnInitData,
        AllianceMobilizeMgr.I.UnInitData,
        SubShopMgr.I.UnInitData,
        TaskMgr.I.UnInitData,
        CampTiesMgr.I.UnInitData,
        FPSSummary.DeInit,
        GuideInstance.I.DeInit,
        StoreAssetsMgr.I.UnInit,
        Q5R8Config.I.IsQ5R8 ? null : LAllianceRedPoint.I.DeInit,
        LoadingModuleMgr.I.UnInit,
        LSwitchMgr.I.DeInit,
        LMapEntityShowFilter.I.DeInit,
        LRandomMap.I.UnInit);

    /// <summary>A step that throws is logged and keeps none of the others from running.</summary>
    public static void TakeDown(params ReadOnlySpan<Action?> steps)
    {
        foreach (var step in steps)
        {
            try
            {
                step?.Invoke();
            }
            catch (Exception e)
            {
                Log.Error(e);
            }
        }
    }

    static void QuitBattle()
    {
        if (Dizi.Game.Sprite.Fight.SceneBattleManager.I.IsInBattle) WndMgr.Get<UILevel>()?.QuitLevel(true);
    }
}
