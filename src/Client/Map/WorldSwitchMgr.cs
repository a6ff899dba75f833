namespace Q5;

[Later("Map")]
public sealed class WorldSwitchMgr : SessionIns<WorldSwitchMgr>
{
    public WorldTypeEnum ShowWorldType { get; set; }
}

public enum WorldTypeEnum { NONE, CITY, WORLD, WORLDEditor }
