namespace UI;

[Later("Login")]
public sealed class UIGmWindow : SpecialSortingUI
{
    public override string assetPath => "Public/GM/UIGmWindow";
}
