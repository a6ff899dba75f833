namespace UI;

/// <summary>A window on the way into an alliance. The main screen makes way for it and comes back with its end.</summary>
[ClosesAt(TEventType.AllianceJoining, TEventType.AllianceExiting)]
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
