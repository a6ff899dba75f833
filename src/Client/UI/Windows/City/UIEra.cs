namespace UI;

[Later("City")]
public sealed class UIEra : HistoricPopupLayer
{
    public enum eEraWidgetType { Gift = 3 }
}

[Later("City")]
public sealed class UIEraData : PopupData
{
    public UIEra.eEraWidgetType OpenPage;
}
