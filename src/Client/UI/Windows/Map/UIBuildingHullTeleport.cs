namespace UI;

[Later("Map")]
public sealed class UIBuildingHullTeleport : UIBase
{
    public override string assetPath => "Map/UIBuildingHullTeleport";
}
