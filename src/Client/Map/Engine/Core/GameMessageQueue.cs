namespace Skeln.Map;

/// <summary>
/// Delivers the map's messages to the handlers registered for their type. A handler that is added during a broadcast only receives later
/// messages. A handler that is removed receives nothing more.
/// </summary>
public sealed class GameMessageQueue
{
    /// <summary>By message type. Every change creates a new array, because a broadcast may be iterating over the old one.</summary>
    readonly Dictionary<string, Handler[]> handlers = [];

    /// <returns>False if the receiver is already registered for this type.</returns>
    public bool RegisterGameMessageHandler(string msg, object receiver, Action<GameMessage> handler)
    {
        var existing = HandlersOf(msg);
        if (Array.Exists(existing, other => other.Receiver == receiver)) return false;

        handlers[msg] = [.. existing, new(receiver, handler)];
        return true;
    }

    public bool RemoveGameMessageHandler(string msg, object receiver)
    {
        var existing = HandlersOf(msg);
        if (Array.Find(existing, handler => handler.Receiver == receiver) is not { } left) return false;

        left.IsRemoved = true;
        handlers[msg] = [.. existing.Where(handler => handler != left)];
        return true;
    }

    /// <param name="receiver">The only receiver, or null to notify all.</param>
    public void BroadcastGameMessage(GameMessage e, object? receiver = null)
    {
        foreach (var handler in HandlersOf(e.type))
            if (!handler.IsRemoved && (receiver == null || handler.Receiver == receiver)) handler.Call(e);
    }

    Handler[] HandlersOf(string msg) => handlers.GetValueOrDefault(msg) ?? [];

    sealed class Handler(object receiver, Action<GameMessage> call)
    {
        public object Receiver => receiver;
        public Action<GameMessage> Call => call;

        /// <summary>Makes a running broadcast skip this handler.</summary>
        public bool IsRemoved { get; set; }
    }
}
