namespace UI;

[Later("Activity")]
public sealed class UIActivityMain : HistoricPopupLayer
{
    public static bool ShowActivityByCfgId(int cfgId) => false;
    public static void Open(PopupData? data) => PopupManager.I.ShowLayer<UIActivityMain>(data);
}
