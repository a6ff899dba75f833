namespace UI;

[Later("Widgets")]
public sealed class UIObjectFly : UIBase
{
    public override string assetPath => "Public/UIObjectFly";
}
