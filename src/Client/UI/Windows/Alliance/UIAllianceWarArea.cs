namespace UI;

[Later("Alliance")]
[OverTab(WORLD)]
public sealed class UIAllianceWarArea : UIBase
{
    public override string assetPath => "Alliance/UIAllianceWarArea";
}
