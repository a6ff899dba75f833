using System.Net;
using System.Net.Sockets;

namespace Net.Common;

/// <summary>
/// The owner of a connection. It is called on the connection's threads, and for the end on whichever thread closes. Throwing before the end
/// ends the connection.
/// </summary>
public interface IHandlerMessage
{
    void HandleInitialize(IConnection conn);

    /// <summary>False: the attempt failed, and <see cref="HandleClose"/> follows.</summary>
    void HandleConnected(bool success);

    /// <summary>Takes the body of one frame.</summary>
    void Handle(byte[] message);

    void HandleDisconnected();
    void HandleClose();
}

/// <summary>An encrypted stream of frames. Any thread may send and close.</summary>
public interface IConnection
{
    IHandlerMessage? Handler { get; }
    bool Running { get; }
    IPEndPoint EndPoint { get; }
    IPack Pack { get; }

    void Initialize();

    /// <summary>Never waits for the peer. On a closed connection it does nothing.</summary>
    void Send(ReadOnlySpan<byte> buffer);

    void Close();
}

public delegate IConnection NewConnFunc(IHandlerMessage handler, Action<IConnection> close);

/// <summary>Keeps a server's connections.</summary>
public interface IHandlerServer
{
    /// <summary>The handler of the new connection, or null when it is not served.</summary>
    IHandlerMessage? HandleAcceptConnected(NewConnFunc newConnFunc);

    void Add(IConnection conn);
    void Remove(IConnection conn);
    void Close();
}

public interface IServer
{
    Socket? Socket { get; }
    IHandlerServer Handler { get; }
    bool Running { get; }
    IPEndPoint EndPoint { get; }
    IPack Pack { get; }

    void Start();
    void Stop();
}
