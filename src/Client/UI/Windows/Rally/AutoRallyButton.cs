namespace UI;

/// <summary>Button that opens the automatic rallies. While they are running, a label shows the time left.</summary>
public sealed class AutoRallyButton(SceneObject root) : WindowPart<HistoricPopup>(root)
{
    protected override void OnLoad() => rootObj.OnClick(() => PopupManager.I.ShowPanel<UIAutoRallymatic>());

    protected override void OnShown()
    {
        rootObj.Active = RallyOrders.CanAutoRally;
        ShowTime();
    }

    [PopupEvent(TEventType.AutoRallyInfoRefresh)]
    void ShowTime()
    {
        long end = RallyGameData.I.RallyAutoStatus is { enable: true } status ? status.endingTime : 0;
        rootObj.Get<TimeUpdateObj>("Slider").InitEndTime(end);
        rootObj.Get<TimeUpdateText>("Slider/Text").InitEndTime(end);
    }
}
