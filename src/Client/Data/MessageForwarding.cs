namespace Logic;

public static class MessageForwarding
{
    /// <summary>Makes the listener's handler of a message fire an event with that message.</summary>
    public static void Forward<T>(this object listener, [Fires] TEventType type, bool silentRefusal = false) where T : IMessage =>
        MessageMgr.RegisterMsg<T>(listener, message => EventMgr.FireEvent(type, message), silentRefusal);
}
