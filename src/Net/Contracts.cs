using System.Net;
using System.Net.Sockets;

namespace Net.Common;

/// <summary>
/// Handles the events of one connection. Called on the connection's threads; the last two methods run on the thread that closes it. An
/// exception thrown by one of the others closes the connection.
/// </summary>
public interface IHandlerMessage
{
    void HandleInitialize(IConnection conn);

    /// <summary>False if the attempt failed; <see cref="HandleClose"/> follows.</summary>
    void HandleConnected(bool success);

    /// <summary>Takes the body of one frame.</summary>
    void Handle(byte[] message);

    void HandleDisconnected();
    void HandleClose();
}

/// <summary>An encrypted stream of frames. Send and Close may be called on any thread.</summary>
public interface IConnection
{
    IHandlerMessage? Handler { get; }
    bool Running { get; }
    IPEndPoint EndPoint { get; }
    IPack Pack { get; }

    void Initialize();

    /// <summary>Never waits for the peer. Does nothing on a closed connection.</summary>
    void Send(ReadOnlySpan<byte> buffer);

    void Close();
}

public delegate IConnection NewConnFunc(IHandlerMessage handler, Action<IConnection> close);

/// <summary>Keeps track of a server's connections.</summary>
public interface IHandlerServer
{
    /// <summary>Returns the handler of the new connection, or null to reject it.</summary>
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
