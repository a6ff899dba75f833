namespace Logic;

/// <summary>Where each march begins: on the map, where the strip of line-ups takes the order and asks the player who goes.</summary>
public sealed class MarchOrders : SessionIns<MarchOrders>
{
    MarchArgs? waiting;

    /// <summary>Orders a march. A player who isn't at the map, or is under a full screen, is led there first.</summary>
    /// <param name="leaving"><inheritdoc cref="MainTabs.GoTo" path="/param[@name='leaving']"/></param>
    public static void Give(MarchArgs order, Action? leaving = null) => MainTabs.GoTo(
        WORLD,
        () =>
        {
            if (PopupManager.I.AnyLayer) PopupManager.I.ClearAllLayer();
            I.waiting = order;
            EventMgr.FireEvent(TEventType.MarchOrdered);
        },
        leaving);

    /// <summary>Null when nobody has ordered anything since the last time.</summary>
    public MarchArgs? Take()
    {
        var order = waiting;
        waiting = null;
        return order;
    }
}
