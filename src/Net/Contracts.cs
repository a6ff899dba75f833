using System.Net;
using System.Net.Sockets;

namespace Net.Common;

/// <summary>
/// Handles the events of a connection. Called on background threads, except that the last two methods run on the thread that closes the
/// connection. An exception thrown by one of the others closes it.
/// </summary>
public interface IHandlerMessage
{
    void HandleInitialize(IConnection conn);

    /// <param name="success">False if the attempt failed; <see cref="HandleClose"/> follows.</param>
    void HandleConnected(bool success);

    /// <summary>Takes the body of one frame.</summary>
    void Handle(byte[] message);

    void HandleDisconnected();
    void HandleClose();
}

/// <summary>A two-way stream of frames. Send and Close may be called on any thread.</summary>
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
    /// <summary>Returns the handler of the new connection, or null if it was rejected or has already closed.</summary>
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
