namespace Q5;

[Later("Map")]
public sealed class WorldSwitchMgr : Ins<WorldSwitchMgr>
{
    public WorldTypeEnum ShowWorldType { get; set; }
    public void Dispose() { }
}

public enum WorldTypeEnum { NONE, CITY, WORLD, WORLDEditor }
