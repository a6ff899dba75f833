namespace UI;

[Later("Map")]
public sealed class UIPlayerTroopPopup : UIBase
{
    public override string assetPath => "Map/UIPlayerTroopPopup";
}
