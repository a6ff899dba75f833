namespace UI;

[Later("Alliance")]
public sealed class UIAllianceBuilding : UIBase
{
    public override string assetPath => "Alliance/UIAllianceBuilding";
}
