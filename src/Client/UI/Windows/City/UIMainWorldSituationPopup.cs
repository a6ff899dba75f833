namespace UI;

[Later("City")]
public sealed class UIMainWorldSituationPopup : HistoricPopupLayer;

[Later("City")]
public sealed class UIWorldSituationData : PopupData
{
    public int tagetChapterID;
}
