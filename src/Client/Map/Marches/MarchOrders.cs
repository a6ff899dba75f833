namespace Logic;

/// <summary>Passes orders for marches to the map's main screen, where the player chooses a line-up.</summary>
public sealed class MarchOrders : SessionIns<MarchOrders>
{
    MarchArgs? waiting;

    /// <summary>Orders a march. Opens the map first if necessary, and closes full-screen windows that cover it.</summary>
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

    /// <summary>Returns the pending order and removes it; null if there is none.</summary>
    public MarchArgs? Take()
    {
        var order = waiting;
        waiting = null;
        return order;
    }
}
