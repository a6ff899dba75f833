namespace UI;

[Later("Alliance")]
public sealed class UIUnionInviteTips : UIBase
{
    public override string assetPath => "Alliance/UIUnionInviteTips";
}
