namespace UI;

public sealed class UIAllianceGiftRuleData : PopupData
{
    /// <summary>Localization key of the text.</summary>
    public string rules = "";
}

/// <summary>Shows an explanation, such as that of the alliance's gifts.</summary>
[OverTab(ALLIANCE)]
[Popup("Activity/UIActivityRules")]
public sealed class UIAllianceGiftRule : HistoricPopup
{
    [PopupField("Root/Scroll View/Viewport/Content/Text")] Text text;

    public override bool DisposeOnClose => true;

    protected override void OnShown()
    {
        text.Value = Data is UIAllianceGiftRuleData { rules: not "" } data ? LocalizationMgr.Get(data.rules).Replace(@"\n", "\n") : "";
        UIActivityRules.FitPanel(sceneObject);
    }
}
