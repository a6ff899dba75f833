namespace UI;

[Later("Map")]
public sealed class UINpcTroopPopup : UIBase
{
    public override string assetPath => "Map/UINpcTroopPopup";
}
