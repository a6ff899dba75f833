namespace UI;

[Later("Map")]
[OverTab(WORLD, Until = Until.TabCovered)]
public sealed class UIMapPopup : UIBase
{
    public override string assetPath => "Map/UIMapPopup";
}
