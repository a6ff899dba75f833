namespace UI;

/// <summary>Base class for windows that lead into an alliance. While one is open, only the menu of the main screen is visible.</summary>
[CloseOn(TEventType.AllianceJoining, TEventType.AllianceExiting)]
public abstract class AllianceEntrance : HistoricPopup
{
    protected override void OnShown()
    {
        if (UIMainPopup.I is { IsShow: true } hud) hud.EnterPanel(ALLIANCE);
    }

    protected override void OnHidden()
    {
        if (UIMainPopup.I is { IsShow: true } hud) hud.EnterPanel(MainTabs.Current);
    }
}
