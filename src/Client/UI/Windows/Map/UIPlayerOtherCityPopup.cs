namespace UI;

[Later("Map")]
[OverTab(WORLD, Until = Until.TabClicked)]
public sealed class UIPlayerOtherCityPopup : UIBase
{
    public override string assetPath => "Map/UIPlayerOtherCityPopup";
}
