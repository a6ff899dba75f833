namespace UI;

[Later("Board")]
public sealed class UnLockTipsPanel : UIBase
{
    public override string assetPath => "UnLockTipsPanel/UnLockTips";
    public override WindowTraits Traits => WindowTraits.StaysUp | WindowTraits.LetsNewsPass;
}
