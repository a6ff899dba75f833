namespace Logic;

public static class MessageForwarding
{
    /// <summary>Registers a handler that raises an event for each message of this type, with the message as its argument.</summary>
    public static void Forward<T>(this object listener, [Fires] TEventType type, bool silentRefusal = false) where T : IMessage =>
        MessageMgr.RegisterMsg<T>(listener, message => EventMgr.FireEvent(type, message), silentRefusal);
}
