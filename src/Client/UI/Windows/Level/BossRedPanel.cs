namespace UI;

[Later("Board")]
public sealed class BossRedPanel : UIBase
{
    public override string assetPath => "Level/BossRedPanel";

    public override WindowTraits Traits => WindowTraits.Uncounted;
}
