namespace UI;

[Later("Map")]
[OverTab(WORLD, Until = Until.TabCovered)]
public sealed class UIBuildingHullTeleport : UIBase
{
    public override string assetPath => "Map/UIBuildingHullTeleport";
}
