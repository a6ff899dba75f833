namespace UI;

/// <summary>A kind of marching soldier, with its current look, its next one, and the progress towards it.</summary>
public sealed class EvolutionItem : UIGridItem
{
    public Image lefticon, rightIcon, fillicon;
    public Text leftText, rightText, sliderText, redPointNumTx;
    public SceneObject lockGo, rightGo, btn_updrade, btn_evo, redPoint, GoSkin;
    public Slider slider;

    public void Show(EvolutionData kind)
    {
        if (kind.ConfigData is not { } row) return;

        ShowLooks(kind, row, kind.GetNextMeta());
        ShowProgress(kind, row);
        ShowButtons(kind);

        redPoint.Active = CityRedDots.CanUpgrade(kind);
        redPointNumTx.Value = $"{(kind.ReadyToEvolute ? 1 : kind.CanUpgradetTimes)}";
    }

    void ShowLooks(EvolutionData kind, CR8Evolution row, CR8Evolution? next)
    {
        EvolutionUtils.ShowSoldier(lefticon, leftText, row);
        rightGo.Active = next != null;
        lockGo.Active = next == null;
        if (next != null) EvolutionUtils.ShowSoldier(rightIcon, rightText, next);
        rightIcon.Color = EvolutionUtils.GetEvolutionStateColor(kind.ReadyToEvolute);
        GoSkin.Active = next != null && next.SoldierPhaseIcon != row.SoldierPhaseIcon;
    }

    void ShowProgress(EvolutionData kind, CR8Evolution row)
    {
        slider.SceneObject.Active = kind.GetNextMeta() != null;
        slider.Value = row.Exp > 0 ? (float)kind.CurExp / row.Exp : 1;
        Theme.Recolor(fillicon, kind.ReadyToEvolute ? "gold" : "moss");
        sliderText.Value = $"{kind.CurExp}/{row.Exp}";
    }

    void ShowButtons(EvolutionData kind)
    {
        btn_evo.Active = kind.ReadyToEvolute;
        btn_updrade.Active = kind.CanToUp;
        btn_evo.OnClick(
            () => PopupManager.I.ShowDialog<UIEvoLvUp>(new UIEvoLvUpData { evolutionData = kind }),
            unless: Reason.WhilePending<SoldierEvoAck>);
        btn_updrade.OnClick(() => PopupManager.I.ShowDialog<UIEvoDetail>(new UIEvoDetailData { EvolutionData = kind }));
    }
}
