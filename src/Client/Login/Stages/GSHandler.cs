namespace GameState;

public interface IGSHandler : IDisposable
{
    void Handler(TEventType type, object[] args);
}

/// <summary>Hears a stage's events and decides what comes next.</summary>
public abstract class GSHandler : IGSHandler
{
    bool isDisposed;

    protected GSHandler(params ReadOnlySpan<TEventType> eventTypes)
    {
        foreach (var type in eventTypes) EventMgr.RegisterEvent(type, args => Hear(type, args), this);
    }

    public virtual void Handler(TEventType type, object[] args) { }

    public virtual void Dispose()
    {
        isDisposed = true;
        EventMgr.UnregisterEvent(this);
    }

    // The event that has ended this stage is still being handed round.
    void Hear(TEventType type, object[] args)
    {
        if (!isDisposed) Handler(type, args);
    }
}

public sealed class HLNone : GSHandler;

/// <summary>For the stages between the gateway and play, in which a lost connection ends the login.</summary>
public abstract class ConnectedHandler(params ReadOnlySpan<TEventType> eventTypes) : GSHandler([.. eventTypes, TEventType.GatewayDisconnect])
{
    public sealed override void Handler(TEventType type, object[] args)
    {
        if (type == TEventType.GatewayDisconnect)
            GameNetUtils.LoginNetDisconnect();
        else
            OnEvent(type, args);
    }

    protected virtual void OnEvent(TEventType type, object[] args) { }
}
