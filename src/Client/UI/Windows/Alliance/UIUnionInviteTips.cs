namespace UI;

[Later("Alliance")]
[OverTab(TRAIN, WORLD, StaysFor = [TRAIN, WORLD])]
public sealed class UIUnionInviteTips : UIBase
{
    public override string assetPath => "Alliance/UIUnionInviteTips";

    public override WindowTraits Traits => WindowTraits.Uncounted;
}
