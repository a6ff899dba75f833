using Skeln.Act;
using Skeln.Map;

namespace q5;

/// <summary>The world map's modules, in the order in which they start.</summary>
static class MapModules
{
    /// <summary>The modules that draw the map.</summary>
    public static readonly Action[] Engine =
    [
        () => MapMgr.MapSize = MetaConfig.SeverMapSize[CH<CMapSize>.I(LPlayer.I.ServerId)?.SizeType ?? 0],
        MapMgr.Init,
        RMap.InitMapMgr,
        MapLodChangeRegistry.Init,
        ActorMgr.Init,
        () => ActMgr.Init("Assets/Res/Combat/Data/ActFilter.asset", GameAudio.ActSoundPlayEvent),
        () => TrackMgr.Init("Assets/Res/Track/track_assets.asset"),
        () => Render.EffectManager.I.Init(),
        () => MarchLineManager.I.Init(),
    ];

    /// <summary>The modules for the entities on the map.</summary>
    public static readonly Action[] World =
    [
        RMap.InitRMap,
        () => LMapEntityManager.I.Init(),
        () => RMapEntityManager.I.Init(),
        () => LFavorites.I.ShowAll(),
        () => LAllianceTerritoryBuilding.I.TryFirstDraw(),
        () => LBattle.I.Init(),
        () => RBattle.I.Init(),
        () => _ = UIFightHead.I,
        () => UI3DEffectMgr.I.Init(),
        () => WorldObscaleManager.I.Init(),
        () => CityTeleportManager.I.Init(),
        () => MapCollisionManager.I.Init(),
        () => MapPlacerManager.I.Init(),
        () => LSearch.I.Init(),
        () => LGatherInfo.I.Init(),
    ];

    public static void InitEngine() => Array.ForEach(Engine, start => start());
    public static void InitWorld() => Array.ForEach(World, start => start());

    /// <summary>Called at the logout, after the managers among the modules have ended.</summary>
    public static void DeInit() => Sessions.TearDown(
        RMap.DeInitRMap,
        MapLodChangeRegistry.DeInit,
        ActMgr.DeInit,
        TrackMgr.DeInit,
        ActorMgr.DeInit,
        RMap.DeInitMapMgr,
        MapMgr.DeInit);
}
