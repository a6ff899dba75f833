using Skeln.Map;

namespace q5;

/// <summary>Starts the world map's modules during the first frames of play, where the build doesn't start them at once.</summary>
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

    /// <summary>Asks for what lies around the city and what the player owns on the map, before he first visits it.</summary>
    static void InitMainMap()
    {
        const float width = 48, depth = 97;
        LMapEntityManager.RequestWildMapView(LPlayer.I.GetMainCityPosition(), width, depth, lod: 0);
        MessageMgr.Send(new PlayerMapUnitsReq());

        // The land around the city is made ready in the background.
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
