namespace q5;

/// <summary>Starts the world map's modules during the first frames of play, where the build doesn't start them at once.</summary>
public sealed class MapDelayInitMgr : ModuleRunner<MapDelayInitMgr>
{
    public ModuleInitStatus MapInitStatus => Status;

    protected override IReadOnlyList<Action> Modules { get; } =
    [
        .. MapModules.Engine,
        .. MapModules.World,
        () => UIMainPopup.I?.InitMainMap(),
        InitTroopConfig,
        InitSoldierConfig,
        CH<CSkillActList>.LoadAllLine,
    ];

    public void InitMap() => Start();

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
