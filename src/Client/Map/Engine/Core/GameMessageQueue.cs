namespace Skeln.Map;

public abstract class GameMessage
{
    public abstract string type { get; }
}

/// <summary>A message that is called like its class.</summary>
public abstract class GameMessageTemplate<T> : GameMessage where T : GameMessageTemplate<T>
{
    public static string staticType => typeof(T).Name;

    public override string type => staticType;
}

/// <summary>An object of the map was moved, turned or scaled.</summary>
public sealed class GMMapObjectTransformChange : GameMessageTemplate<GMMapObjectTransformChange>
{
    public IMapObjectData data { get; private set; } = null!;
    public int layerID { get; private set; }

    public void Set(IMapObjectData changed, int layer)
    {
        data = changed;
        layerID = layer;
    }
}

/// <summary>
/// Brings the map's messages to whoever registered for their type. What registers or leaves during a broadcast counts once the outermost
/// one is over; who leaves hears nothing more.
/// </summary>
public sealed class GameMessageQueue
{
    readonly Dictionary<string, List<Handler>> mHandlers = [];
    readonly List<(string Type, object Receiver, Action<GameMessage> Handler)> mDelayAddedHandlers = [];
    readonly List<(string Type, object Receiver)> mDelayRemovedHandlers = [];
    int mIsProcessingMessage;

    /// <returns>False when the receiver has registered for that type already.</returns>
    public bool RegisterGameMessageHandler(string msg, object receiver, Action<GameMessage> handler)
    {
        if (mIsProcessingMessage > 0)
        {
            mDelayAddedHandlers.Add((msg, receiver, handler));
            return true;
        }

        if (!mHandlers.TryGetValue(msg, out var handlers)) mHandlers[msg] = handlers = [];
        if (handlers.Exists(known => known.Receiver == receiver)) return false;

        handlers.Add(new(receiver, handler));
        return true;
    }

    public bool RemoveGameMessageHandler(string msg, object receiver)
    {
        if (mIsProcessingMessage > 0) mDelayRemovedHandlers.Add((msg, receiver));

        var handlers = mHandlers.GetValueOrDefault(msg);
        if (handlers?.Find(known => known.Receiver == receiver) is not { } left) return false;

        if (mIsProcessingMessage > 0) left.HasLeft = true;
        else handlers.Remove(left);
        return true;
    }

    /// <param name="receiver">The only one to hear it, unless null.</param>
    public void BroadcastGameMessage(GameMessage e, object? receiver = null)
    {
        mIsProcessingMessage++;
        try
        {
            var handlers = mHandlers.GetValueOrDefault(e.type);
            for (int i = 0, count = handlers?.Count ?? 0; i < count; i++)
            {
                var handler = handlers![i];
                if (!handler.HasLeft && (receiver == null || handler.Receiver == receiver)) handler.Call(e);
            }
        }
        finally
        {
            if (--mIsProcessingMessage == 0) CatchUp();
        }
    }

    void CatchUp()
    {
        foreach (var (type, receiver, handler) in mDelayAddedHandlers) RegisterGameMessageHandler(type, receiver, handler);
        foreach (var (type, receiver) in mDelayRemovedHandlers) RemoveGameMessageHandler(type, receiver);
        mDelayAddedHandlers.Clear();
        mDelayRemovedHandlers.Clear();
    }

    sealed class Handler(object receiver, Action<GameMessage> call)
    {
        public object Receiver => receiver;
        public Action<GameMessage> Call => call;
        public bool HasLeft { get; set; }
    }
}
