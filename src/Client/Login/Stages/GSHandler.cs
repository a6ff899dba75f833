namespace GameState;

public interface IGSHandler : IDisposable
{
    /// <summary>Called for the events that were passed to the constructor.</summary>
    void Handler(TEventType type);
}

/// <summary>Handles the events of a stage and determines the next one.</summary>
public abstract class GSHandler : IGSHandler, IEndingListener
{
    protected GSHandler(params ReadOnlySpan<TEventType> eventTypes)
    {
        foreach (var type in eventTypes) EventMgr.RegisterEvent(type, () => Handler(type), this);
    }

    public bool HasEnded { get; private set; }

    public virtual void Handler(TEventType type) { }

    public virtual void Dispose()
    {
        HasEnded = true;
        EventMgr.UnregisterEvent(this);
    }

    /// <summary>Registers a handler that receives the event's data.</summary>
    protected void Subscribe(TEventType type, Delegate handler) => EventMgr.RegisterEvent(type, handler, this);
}

public sealed class HLNone : GSHandler;

/// <summary>
/// Base class of the handlers between the gateway and play. If the connection is lost during these stages, the login ends.
/// </summary>
public abstract class ConnectedHandler() : GSHandler(TEventType.GatewayDisconnect)
{
    public sealed override void Handler(TEventType type) => GameNetUtils.LoginNetDisconnect();
}
