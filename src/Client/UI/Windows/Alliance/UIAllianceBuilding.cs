namespace UI;

public sealed class UIAllianceBuildingData : UIData
{
    /// <summary>Where the building stands for now, and whether it may stay there. The window ends it.</summary>
    public required AllianceBuildingCommonPlacer placer;
}

[Later("Alliance")]
[OverTab(WORLD, Until = Until.TabCovered)]
public sealed class UIAllianceBuilding : UIBase
{
    public override string assetPath => "Alliance/UIAllianceBuilding";
}
