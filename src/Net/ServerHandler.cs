namespace Net.Common;

/// <summary>The live connections of a server.</summary>
public abstract class ServerHandler : IHandlerServer
{
    readonly HashSet<IConnection> connections = [];
    volatile bool closed;

    /// <summary>Receives a function that creates the connection for a given message handler, and returns that connection.</summary>
    public Func<Func<IHandlerMessage, IConnection>, IConnection>? HandleConnFunc { get; private set; }

    public int Count
    {
        get
        {
            lock (connections) return connections.Count;
        }
    }

    /// <summary>Every connection gets a new <typeparamref name="T"/>.</summary>
    public ServerHandler H<T>() where T : IHandlerMessage, new() => H(connect => connect(new T()));

    public ServerHandler H(Func<Func<IHandlerMessage, IConnection>, IConnection> handleFunc)
    {
        HandleConnFunc = handleFunc;
        return this;
    }

    public IHandlerMessage? HandleAcceptConnected(NewConnFunc newConnFunc)
    {
        if (closed || HandleConnFunc == null) return null;

        var connection = HandleConnFunc(handler => newConnFunc(handler, Remove));
        Add(connection);
        connection.Initialize();
        return connection.Handler;
    }

    public void Add(IConnection conn)
    {
        lock (connections)
        {
            if (!closed)
            {
                connections.Add(conn);
                return;
            }
        }

        conn.Close();
    }

    public void Remove(IConnection conn)
    {
        lock (connections) connections.Remove(conn);
    }

    public void Close()
    {
        IConnection[] open;
        lock (connections)
        {
            closed = true;
            open = [.. connections];
        }

        foreach (var connection in open) connection.Close();
    }
}
