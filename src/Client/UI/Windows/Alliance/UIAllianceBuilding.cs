namespace UI;

[Later("Alliance")]
[OverTab(WORLD, Until = Until.TabCovered)]
public sealed class UIAllianceBuilding : UIBase
{
    public override string assetPath => "Alliance/UIAllianceBuilding";
}
