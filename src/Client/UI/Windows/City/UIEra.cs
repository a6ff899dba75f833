namespace UI;

[Later("City")]
public sealed class UIEra : HistoricPopupLayer
{
    public enum eEraWidgetType { None, Castle, Era, Gift, Tech }
}

[Later("City")]
public sealed class UIEraData : PopupData
{
    public UIEra.eEraWidgetType OpenPage;
    public int TargetEra;
}
