namespace UI;

[Later("Alliance")]
public sealed class UIUnionMoveCityTips : UIBase
{
    public override string assetPath => "Alliance/UIUnionMoveCityTips";
}
