namespace UI;

[Later("Map")]
public sealed class UIFloatingDamages : UIBase
{
    public override string assetPath => "Map/UIFloatingDamages";
    public override WindowTraits Traits => WindowTraits.Uncounted | WindowTraits.StaysUp;
}
