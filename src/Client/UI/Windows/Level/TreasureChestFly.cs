namespace UI;

[Later("Board")]
public sealed class TreasureChestFly : UIBase
{
    public override string assetPath => "TreasureChestFly/UITreasureChestFly";
    public override WindowTraits Traits => WindowTraits.Uncounted | WindowTraits.LetsNewsPass;
}
