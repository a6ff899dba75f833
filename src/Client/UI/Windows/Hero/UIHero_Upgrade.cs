namespace UI;

[Later("Heroes")]
public sealed class UIHero_Upgrade : UIBase
{
    public override string assetPath => "Hero/UIHero_Upgrade";
    public void PublicOnClick() { }
}
