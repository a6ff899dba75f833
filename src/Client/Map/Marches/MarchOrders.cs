namespace Logic;

/// <summary>Where each march begins: the order waits here until the strip of line-ups has asked the player who goes.</summary>
public sealed class MarchOrders : SessionIns<MarchOrders>
{
    MarchArgs? waiting;

    public static void Give(MarchArgs order)
    {
        I.waiting = order;
        EventMgr.FireEvent(TEventType.MarchOrdered);
    }

    /// <summary>Null when nobody has ordered anything since the last time.</summary>
    public MarchArgs? Take()
    {
        var order = waiting;
        waiting = null;
        return order;
    }
}
