namespace UI;

[Later("Player")]
public sealed class UIPlayerProgress : UIBase
{
    public override string assetPath => "Player/UIPlayerProgress";
}
