namespace UI;

[Later("Map")]
public sealed class UIPlayerOtherCityPopup : UIBase
{
    public override string assetPath => "Map/UIPlayerOtherCityPopup";
}
