namespace UI;

public sealed class UIBuildingHullTeleportData : UIData
{
    public TeleportType cityTeleportType;
}

[Later("Map")]
[OverTab(WORLD, Until = Until.TabCovered)]
public sealed class UIBuildingHullTeleport : UIBase
{
    public override string assetPath => "Map/UIBuildingHullTeleport";
}
