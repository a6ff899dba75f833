namespace UI;

[Later("Alliance")]
[OverTab(WORLD)]
public sealed class UIUnionMoveCityTips : UIBase
{
    public override string assetPath => "Alliance/UIUnionMoveCityTips";

    public override WindowTraits Traits => WindowTraits.Uncounted;
}
