namespace Skeln.Map;

/// <summary>
/// Brings the map's messages to those who have registered for their type. Who registers during a broadcast hears the next one; who leaves
/// hears nothing more.
/// </summary>
public sealed class GameMessageQueue
{
    readonly Dictionary<string, List<(object Receiver, Action<GameMessage> Call)>> handlers = [];

    // Who comes and goes during a broadcast. The other list stays as it is until that has ended.
    readonly List<(string Type, object Receiver, Action<GameMessage> Call)> delayAddedHandlers = [];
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

        known.Add((receiver, handler));
        return true;
    }

    public bool RemoveGameMessageHandler(string msg, object receiver)
    {
        var known = handlers.GetOrAdd(msg);
        if (broadcastDepth == 0) return known.RemoveAll(other => other.Receiver == receiver) > 0;

        delayRemovedHandlers.Add((msg, receiver));
        return known.Exists(other => other.Receiver == receiver);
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
                var (registered, call) = known![i];
                bool isMeant = receiver == null || registered == receiver;
                if (isMeant && !delayRemovedHandlers.Contains((e.type, registered))) call(e);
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
}
