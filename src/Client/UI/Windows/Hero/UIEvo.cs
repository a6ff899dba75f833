namespace UI;

[Later("Hero")]
public sealed class UIEvo : HistoricPopupLayer
{
    public enum eEvoType { None, Train, Evo }
}

public sealed class EvoOpenData : PopupData
{
    public UIEvo.eEvoType OpenTab;
}
