namespace UI;

[Later("Shop")]
public sealed class UIOfflineRevenue : HistoricPopup;

public sealed class UIOfflineRevenueData : PopupData
{
    public string title = "", desc = "", btnText = "";
}
