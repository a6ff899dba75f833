namespace Skeln.Map;

/// <summary>
/// Brings the map's messages to those who have registered for their type. Whoever registers during a broadcast hears the next one; whoever
/// leaves hears nothing more.
/// </summary>
public sealed class GameMessageQueue
{
    /// <summary>By type. Each change makes a new array, so a broadcast goes on through the one with which it has begun.</summary>
    readonly Dictionary<string, Handler[]> handlers = [];

    /// <returns>False if the receiver has registered for that type already.</returns>
    public bool RegisterGameMessageHandler(string msg, object receiver, Action<GameMessage> handler)
    {
        var known = HandlersOf(msg);
        if (Array.Exists(known, other => other.Receiver == receiver)) return false;

        handlers[msg] = [.. known, new(receiver, handler)];
        return true;
    }

    public bool RemoveGameMessageHandler(string msg, object receiver)
    {
        var known = HandlersOf(msg);
        if (Array.Find(known, handler => handler.Receiver == receiver) is not { } left) return false;

        left.HasLeft = true;
        handlers[msg] = [.. known.Where(handler => handler != left)];
        return true;
    }

    /// <param name="receiver">The only one to hear it, or null for all.</param>
    public void BroadcastGameMessage(GameMessage e, object? receiver = null)
    {
        foreach (var handler in HandlersOf(e.type))
            if (!handler.HasLeft && (receiver == null || handler.Receiver == receiver)) handler.Call(e);
    }

    Handler[] HandlersOf(string msg) => handlers.GetValueOrDefault(msg) ?? [];

    sealed class Handler(object receiver, Action<GameMessage> call)
    {
        public object Receiver => receiver;
        public Action<GameMessage> Call => call;

        /// <summary>A broadcast that is under way passes him over.</summary>
        public bool HasLeft { get; set; }
    }
}
