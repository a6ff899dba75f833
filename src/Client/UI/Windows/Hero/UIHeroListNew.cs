namespace UI;

[Later("Heroes")]
public sealed class UIHeroListNew : SceneUI
{
    public override string assetPath => "Hero/UIHeroListNew";
}
