using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Xml.Linq;
using Helper;

namespace Net.Xmpp;

/// <summary>Handles the clients of a server. Called on any thread.</summary>
public interface IXmppHost
{
    Task<bool> CanSignIn(string name, string password);

    /// <param name="address">The full address, whose resource distinguishes several clients of one account.</param>
    IXmppGuest Welcome(string address, XmppStream stream);
}

/// <summary>The host's side of one client.</summary>
public interface IXmppGuest
{
    void Handle(XElement stanza);

    /// <summary>Called after the stream has ended.</summary>
    void Leave();
}

/// <summary>Accepts clients on this machine. No data leaves the machine, so there is no encryption.</summary>
public sealed class XmppServer : IDisposable
{
    static readonly TimeSpan signInTimeout = TimeSpan.FromSeconds(30);

    /// <summary>How many connections can wait for their sign-in.</summary>
    const int MaxPendingSignIns = 100;

    /// <summary>How many connections one account can have.</summary>
    const int MaxConnectionsPerName = 8;

    readonly string domain;
    readonly IXmppHost host;
    readonly TcpListener listener;

    /// <summary>The oldest first, each with the name it has signed in with; "" before the sign-in.</summary>
    readonly OrderedDictionary<XmppStream, string> streams = [];

    volatile bool stopping;

    /// <summary>Takes any free port when the wanted one is 0 or taken.</summary>
    public XmppServer(string domain, int wantedPort, IXmppHost host)
    {
        this.domain = domain;
        this.host = host;
        listener = NetHelper.Listen(wantedPort);
        Port = ((IPEndPoint)listener.LocalEndpoint).Port;
        _ = Task.Run(Listen);
    }

    public int Port { get; }

    public void Dispose()
    {
        stopping = true;
        listener.Stop();
        lock (streams)
        {
            foreach (var stream in streams.Keys) stream.Dispose();
        }
    }

    async Task Listen()
    {
        while (!stopping)
        {
            try
            {
                var socket = await listener.AcceptSocketAsync();
                socket.NoDelay = true;
                _ = Serve(new XmppStream(new NetworkStream(socket, ownsSocket: true)));
            }
            catch (Exception error) when (NetHelper.IsLinkFailure(error) || error is InvalidOperationException)
            {
                if (stopping) return;

                // Possibly too many open files. Retrying at once would only flood the log.
                Log.Error($"The chat can't accept connections: {error.Message}");
                await Task.Delay(100);
            }
        }
    }

    async Task Serve(XmppStream stream)
    {
        Place(stream, "", MaxPendingSignIns);
        try
        {
            using var patience = new CancellationTokenSource(signInTimeout);
            string name = await SignIn(stream, patience.Token);
            Place(stream, name, MaxConnectionsPerName);
            string address = await Bind(stream, name, patience.Token);
            var guest = host.Welcome(address, stream);
            await stream.ReadAll(guest.Handle);
            guest.Leave();
        }
        catch (Exception error) when (XmppStream.IsStreamError(error) || error is FormatException)
        {
            Log.Info($"A chat client disconnected during its sign-in: {error.Message}");
        }

        lock (streams) streams.Remove(stream);
        stream.Dispose();
    }

    /// <summary>
    /// Records the name that the stream has signed in with. If that name has too many streams, the oldest is closed, since the system
    /// limits the number of open connections and files.
    /// </summary>
    void Place(XmppStream stream, string name, int maxStreams)
    {
        lock (streams)
        {
            streams[stream] = name;
            var matching = streams.Where(other => Stanza.IsSame(other.Value, name)).Select(other => other.Key);
            if (matching.Count() <= maxStreams) return;

            var oldest = matching.First();
            streams.Remove(oldest);
            oldest.Dispose();
        }
    }

    async Task<string> SignIn(XmppStream stream, CancellationToken limit)
    {
        await Open(stream, new XElement(Ns.Sasl + "mechanisms", new XElement(Ns.Sasl + "mechanism", "PLAIN")), limit);
        var request = await stream.Read(limit);
        string[] parts = Encoding.UTF8.GetString(Convert.FromBase64String(request.Value)).Split('\0');
        if (parts is [_, var name, var password] && await host.CanSignIn(name, password))
        {
            stream.Send(new XElement(Ns.Sasl + "success"));
            return name;
        }

        stream.Send(new XElement(Ns.Sasl + "failure", new XElement(Ns.Sasl + "not-authorized")));
        await stream.Close(TimeSpan.FromSeconds(1));
        throw new IOException("Wrong name or password.");
    }

    async Task<string> Bind(XmppStream stream, string name, CancellationToken limit)
    {
        await Open(stream, new XElement(Ns.Bind + "bind"), limit);
        var request = await stream.Read(limit);
        string address = $"{name}@{domain}/{Stanza.NewId()}";
        stream.Send(request.ToResult(new XElement(Ns.Bind + "bind", new XElement(Ns.Bind + "jid", address))));
        return address;
    }

    async Task Open(XmppStream stream, XElement feature, CancellationToken limit)
    {
        await stream.ReadOpening(limit);
        stream.Open($"from='{domain}' id='{Stanza.NewId()}'");
        stream.Send(new XElement(Ns.Streams + "features", feature));
    }
}
