namespace Skeln.Map;

/// <summary>
/// Brings the map's messages to those who have registered for their type. Who registers during a broadcast hears the next one; who leaves
/// hears nothing more.
/// </summary>
public sealed class GameMessageQueue
{
    readonly Dictionary<string, List<Handler>> handlers = [];
    readonly List<(string Type, object Receiver, Action<GameMessage> Handler)> delayAddedHandlers = [];
    readonly List<(string Type, object Receiver)> delayRemovedHandlers = [];
    int broadcastDepth;

    /// <returns>False if the receiver has registered for that type already.</returns>
    public bool RegisterGameMessageHandler(string msg, object receiver, Action<GameMessage> handler)
    {
        if (broadcastDepth > 0)
        {
            delayAddedHandlers.Add((msg, receiver, handler));
            return true;
        }

        var known = handlers.GetOrAdd(msg);
        if (known.Exists(other => other.Receiver == receiver)) return false;

        known.Add(new(receiver, handler));
        return true;
    }

    public bool RemoveGameMessageHandler(string msg, object receiver)
    {
        if (broadcastDepth > 0) delayRemovedHandlers.Add((msg, receiver));

        var known = handlers.GetValueOrDefault(msg);
        if (known?.Find(handler => handler.Receiver == receiver) is not { } left) return false;

        if (broadcastDepth > 0)
            left.HasLeft = true;
        else
            known.Remove(left);
        return true;
    }

    /// <param name="receiver">The only one to hear it, or null for all.</param>
    public void BroadcastGameMessage(GameMessage e, object? receiver = null)
    {
        broadcastDepth++;
        try
        {
            var known = handlers.GetValueOrDefault(e.type);
            for (int i = 0, count = known?.Count ?? 0; i < count; i++)
            {
                var handler = known![i];
                if (!handler.HasLeft && (receiver == null || handler.Receiver == receiver)) handler.Call(e);
            }
        }
        finally
        {
            broadcastDepth--;
            if (broadcastDepth == 0) CatchUp();
        }
    }

    void CatchUp()
    {
        foreach (var (type, receiver, handler) in delayAddedHandlers)
            RegisterGameMessageHandler(type, receiver, handler);
        foreach (var (type, receiver) in delayRemovedHandlers) RemoveGameMessageHandler(type, receiver);
        delayAddedHandlers.Clear();
        delayRemovedHandlers.Clear();
    }

    sealed class Handler(object receiver, Action<GameMessage> call)
    {
        public object Receiver => receiver;
        public Action<GameMessage> Call => call;
        public bool HasLeft { get; set; }
    }
}
