namespace GameState;

public interface IGSHandler : IDisposable
{
    /// <summary>Called for the events that were named to the constructor.</summary>
    void Handler(TEventType type);
}

/// <summary>Hears a stage's events and decides what comes next.</summary>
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

    /// <summary>Hears an event with what it carries.</summary>
    protected void Hear(TEventType type, Delegate handler) => EventMgr.RegisterEvent(type, handler, this);
}

public sealed class HLNone : GSHandler;

/// <summary>The handler of the stages between the gateway and play, in which a lost connection ends the login.</summary>
public abstract class ConnectedHandler() : GSHandler(TEventType.GatewayDisconnect)
{
    public sealed override void Handler(TEventType type) => GameNetUtils.LoginNetDisconnect();
}
