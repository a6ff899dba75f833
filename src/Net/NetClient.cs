using System.Net;
using System.Net.Sockets;
using Crypto;
using Helper;

namespace Net.Common;

/// <summary>
/// Holds at most one connection attempt. If it is closed or replaced before it is established, the handler isn't notified.
/// </summary>
public abstract class NetClient(IHandlerMessage handler)
{
    readonly Lock gate = new();
    volatile Attempt? current;

    /// <summary>The server's public key for callers that pass none. It must be configured; there is no built-in key.</summary>
    public static string DefaultRsaPub { get; set; } = Environment.GetEnvironmentVariable("SKELN_RSA_PUBLIC_KEY") ?? "";

    public IHandlerMessage Handler => handler;
    public IPack Pack { get; private set; } = new CPack();
    public string RsaPub { get; private set; } = "";
    public byte CCCFlag { get; private set; } = NetHelper.CCC_All;
    public IPEndPoint? RemoteEndPoint { get; private set; }

    /// <summary>Whether there is a connection or an attempt at one.</summary>
    public bool Running => current != null;

    /// <summary>Whether the key exchange is complete.</summary>
    public bool Connected => current?.Connection != null;

    public void SetPack(IPack pack)
    {
        if (Running)
            Log.Error("Please set before connect.");
        else
            Pack = pack;
    }

    public SemaphoreSlim Connect(string addr, int port, int timeout) => Connect(addr, port, "", timeout);

    public SemaphoreSlim Connect(string addr, int port, string? pub, int timeout) =>
        Connect(addr, port, pub, async: true, NetHelper.CCC_All, timeout);

    /// <summary>
    /// Throws if the key is invalid or <see cref="Resolve"/> finds no address. Without <paramref name="async"/>, TCP also throws if it
    /// can't reach the server. Later failures are reported to the handler.
    /// </summary>
    /// <param name="timeout">Seconds that TCP allows for connecting, and for each read in the key exchange; 0 for no limit.</param>
    /// <returns>Released once when the socket is connected, and again when an established connection ends.</returns>
    public SemaphoreSlim Connect(string addr, int port, string? pub, bool async, byte cccflag, int timeout)
    {
        var server = new IPEndPoint(Resolve(addr, port) ?? throw new ArgumentException("Unknown addr = " + addr), port);
        Close();

        if (string.IsNullOrEmpty(pub)) pub = DefaultRsaPub;
        if (pub == "" || !Rsa.CheckIsPub(pub))
            throw new ArgumentException("RsaPub error: not a public RSA key");

        RsaPub = pub;
        CCCFlag = cccflag;
        RemoteEndPoint = server;
        var attempt = new Attempt(CreateSocket(server.AddressFamily), server, pub);
        current = attempt;
        Log.Info($"NetClient Connect {server.Address}:{port}");
        Begin(attempt, async, timeout > 0 ? timeout * 1000 : Timeout.Infinite);
        return attempt.Semaphore;
    }

    public void Close()
    {
        if (current is { } attempt) End(attempt);
    }

    private protected abstract IPAddress? Resolve(string addr, int port);

    private protected abstract Socket CreateSocket(AddressFamily family);

    private protected abstract void Begin(Attempt attempt, bool async, int milliseconds);

    private protected bool IsCurrent(Attempt attempt) => current == attempt;

    private protected void Establish(Attempt attempt, NewConnFunc connect)
    {
        lock (gate)
        {
            if (!IsCurrent(attempt)) return;
            attempt.Connection = connect(Handler, _ => End(attempt));
        }

        attempt.Connection.Initialize();
    }

    private protected void Fail(Attempt attempt, Exception error)
    {
        if (!End(attempt) || attempt.Connection != null) return;

        Log.Error($"Connecting to {attempt.Server} failed: {error.Message}");
        Handler.HandleConnected(false);
        Handler.HandleClose();
    }

    /// <summary>Returns false if the attempt had already ended.</summary>
    private protected bool End(Attempt attempt)
    {
        lock (gate)
        {
            if (!IsCurrent(attempt)) return false;
            current = null;
        }

        if (attempt.Connection != null)
        {
            attempt.Semaphore.Release();
            attempt.Connection.Close();
        }

        attempt.Socket.Dispose();
        return true;
    }

    private protected sealed class Attempt(Socket socket, IPEndPoint server, string rsaPub)
    {
        public Socket Socket => socket;
        public IPEndPoint Server => server;
        public string RsaPub => rsaPub;
        public SemaphoreSlim Semaphore { get; } = new(0, 1024);
        public IConnection? Connection { get; set; }
    }
}
