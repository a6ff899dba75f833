using System.Net;
using System.Net.Sockets;

namespace Client.Tests;

/// <summary>A connection between client and server that can be cut and restored.</summary>
sealed class BreakableConnection : IDisposable
{
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly List<Socket> ends = [];
    volatile bool isCut;

    public BreakableConnection(int port)
    {
        listener.Start();
        Port = ((IPEndPoint)listener.LocalEndpoint).Port;
        _ = Task.Run(async () =>
        {
            while (true) Join(await listener.AcceptSocketAsync(), port);
        });
    }

    public int Port { get; }

    public void Cut()
    {
        isCut = true;
        lock (ends)
        {
            foreach (var end in ends) end.Dispose();
            ends.Clear();
        }
    }

    public void Restore() => isCut = false;

    public void Dispose()
    {
        Cut();
        listener.Dispose();
    }

    void Join(Socket client, int port)
    {
        if (isCut)
        {
            client.Dispose();
            return;
        }

        var server = new Socket(SocketType.Stream, ProtocolType.Tcp);
        server.Connect(IPAddress.Loopback, port);
        lock (ends) ends.AddRange([client, server]);
        _ = Pass(client, server);
        _ = Pass(server, client);
    }

    static async Task Pass(Socket from, Socket to)
    {
        byte[] buffer = new byte[4096];
        try
        {
            while (await from.ReceiveAsync(buffer) is > 0 and int count)
                await to.SendAsync(buffer.AsMemory(0, count));
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException)
        {
            // The connection was cut.
        }

        from.Dispose();
        to.Dispose();
    }
}
