namespace UI;

/// <summary>Explains marching soldiers.</summary>
[Popup("Skill/UISoliderTip")]
public sealed class UITechSoldierTip : HistoricPopup;
