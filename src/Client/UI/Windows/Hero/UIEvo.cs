namespace UI;

[Later("Hero")]
[Popup(Level = UIWidgetType.WT_Panle)]
public sealed class UIEvo : HistoricPopupLayer
{
    public enum eEvoType { None, Train, Evo }
}

public sealed class EvoOpenData : PopupData
{
    public UIEvo.eEvoType OpenTab;
}
