namespace UI;

/// <summary>
/// Base class for the windows in which players join or found an alliance, or change its settings. Opening one hides everything around the
/// menu of the main screen.
/// </summary>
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
