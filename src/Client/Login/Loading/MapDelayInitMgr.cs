using Skeln.Map;

namespace q5;

/// <summary>Starts the world map's modules during the first frames of play, if the build is configured to delay them.</summary>
public sealed class MapDelayInitMgr : ModuleRunner<MapDelayInitMgr>
{
    public ModuleInitStatus MapInitStatus => Status;

    protected override IReadOnlyList<Action> Modules { get; } =
    [
        .. MapModules.Engine,
        .. MapModules.World,
        InitMainMap,
        InitTroopConfig,
        InitSoldierConfig,
        CH<CSkillActList>.LoadAllLine,
    ];

    public void InitMap() => Start();

    /// <summary>Requests the surroundings of the city, and the player's own units on the map.</summary>
    static void InitMainMap()
    {
        const float width = 48, depth = 97;
        LMapEntityManager.RequestWildMapView(LPlayer.I.GetMainCityPosition(), width, depth, lod: 0);
        MessageMgr.Send(new PlayerMapUnitsReq());

        // Update the map once, even if it isn't shown yet.
        MapMgr.LateUpdate();
    }

    static void InitTroopConfig()
    {
        CH<CR8NpcTroopClass>.LoadAllLine();
        CH<CTroopFormation>.LoadAllLine();
    }

    static void InitSoldierConfig()
    {
        CH<CSoldier>.LoadAllLine();
        CH<CSoldierCategory>.LoadAllLine();
    }
}
