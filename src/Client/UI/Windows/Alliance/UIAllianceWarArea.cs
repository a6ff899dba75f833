namespace UI;

[Later("Alliance")]
public sealed class UIAllianceWarArea : UIBase
{
    public override string assetPath => "Alliance/UIAllianceWarArea";
}
