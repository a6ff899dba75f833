namespace UI;

[Later("Board")]
public sealed class BattleWinGetTechFly : UIBase
{
    public override string assetPath => "BattleWinGetTechFly/UIBattleWinGetTechFly";
    public override WindowTraits Traits => WindowTraits.Uncounted;
}
