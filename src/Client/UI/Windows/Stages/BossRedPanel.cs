namespace UI;

/// <summary>Red curtains at both edges of the screen. Opened and closed by <see cref="RedCurtains"/>.</summary>
public sealed class BossRedPanel : UIBase
{
    [PopupField("Boss_redPanel")] Animator anim;

    public override string assetPath => "BossRedPanel/BossRedPanel";

    public override ESortingOrder SortingOrder => ESortingOrder.FlyRes;
    public override int SortingLayer => CustomSortingLayer.MainUI;
    public override int PanelId => 18;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    public override WindowTraits Traits => WindowTraits.Uncounted | WindowTraits.StaysUp | WindowTraits.NeverTop;

    protected override void OnShown() => anim.Play("Boss_ReaPanel");

    [PopupEvent(TEventType.Close_Boss_Red)]
    void OnBossGone() => RedCurtains.I.SetDanger(Danger.Boss, isActive: false);
}
