namespace UI;

/// <summary>Celebrates a new level.</summary>
[Popup("LevelUp/UILevelUp")]
public sealed class LevelUpPanel : HistoricPopup
{
    public override int PanelId { get; set; } = 27;
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopUp;
    public override bool PopBackEnabled => true;
}
