namespace UI;

/// <summary>Explains the soldiers who march.</summary>
[Popup("Skill/UISoliderTip")]
public sealed class UITechSoldierTip : HistoricPopup;
