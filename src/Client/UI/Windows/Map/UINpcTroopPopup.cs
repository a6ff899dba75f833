namespace UI;

[Later("Map")]
[OverTab(WORLD, Until = Until.TabClicked)]
public sealed class UINpcTroopPopup : UIBase
{
    public override string assetPath => "Map/UINpcTroopPopup";
}
