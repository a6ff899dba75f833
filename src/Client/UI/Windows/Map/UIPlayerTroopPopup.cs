namespace UI;

[Later("Map")]
[OverTab(WORLD, Until = Until.TabClicked)]
public sealed class UIPlayerTroopPopup : UIBase
{
    public override string assetPath => "Map/UIPlayerTroopPopup";
}
