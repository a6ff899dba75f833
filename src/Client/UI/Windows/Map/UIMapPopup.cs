namespace UI;

[Later("Map")]
public sealed class UIMapPopup : UIBase
{
    public override string assetPath => "Map/UIMapPopup";
}
