using System.Collections.Concurrent;
using System.Net;
using System.Net.Http.Headers;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using System.Text;

namespace Platform;

/// <summary>
/// Requests in the background, answered on the main thread. Any failure gives the loading an error; after a status of 400 or more it has
/// a result as well.
/// </summary>
public static class Web
{
    static readonly ConcurrentDictionary<int, PeerCheck> peerChecks = [];

    /// <summary>
    /// How long a connection is kept for the next request. Where the player has changed the network meanwhile, one that looks alive never
    /// answers again.
    /// </summary>
    public static readonly TimeSpan LongestRest = TimeSpan.FromSeconds(10);

    static readonly HttpClient client = new(new SocketsHttpHandler
    {
        AutomaticDecompression = DecompressionMethods.All,
        Proxy = new OutwardProxy(),
        ConnectCallback = Connect,
        PooledConnectionIdleTimeout = LongestRest,
        SslOptions = { RemoteCertificateValidationCallback = Accepts },
    })
    { Timeout = Timeout.InfiniteTimeSpan };

    static int underWay;

    /// <summary>Requests without an answer yet. A test's clock waits for them.</summary>
    internal static int UnderWay => underWay;

    /// <summary>Asked, on another thread, about a certificate that the system doesn't trust.</summary>
    public static Func<X509Certificate2, bool>? AcceptCertificate { get; set; }

    /// <summary>
    /// Whether a server was refused because its certificate isn't valid on this machine's date. The date is wrong more often than that.
    /// </summary>
    public static bool DoubtsDate { get; private set; }

    /// <summary>Has each new connection to that port of this machine looked at before anything is sent on it.</summary>
    /// <param name="check">Throws an <see cref="IOException"/> when the wrong program has answered.</param>
    public static void CheckPeer(int port, PeerCheck check) => peerChecks[port] = check;

    /// <summary>Forgets who is expected at which port: the next world's server may be given one of them.</summary>
    internal static void Clear()
    {
        peerChecks.Clear();
        DoubtsDate = false;
    }

    /// <summary>Opens a connection and checks the peer. The handler of every client that may reach this machine needs it.</summary>
    public static async ValueTask<Stream> Connect(SocketsHttpConnectionContext context, CancellationToken cancel)
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync(context.DnsEndPoint, cancel);
            var connection = new NetworkStream(socket, ownsSocket: true);
            bool isHere = socket.RemoteEndPoint is IPEndPoint peer && IPAddress.IsLoopback(peer.Address);
            if (isHere && peerChecks.TryGetValue(context.DnsEndPoint.Port, out var check))
                await check(connection, cancel);
            return connection;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    /// <param name="timeout">Seconds without a single byte, after which it fails: a slow line may take any time. 0 = no limit.</param>
    /// <param name="mostBytes">A longer answer, once it is unpacked, is a failure.</param>
    public static Loading<WebReply> Get(
        string address, float timeout = 15, Dictionary<string, string>? headers = null, int mostBytes = int.MaxValue) =>
        Start(HttpMethod.Get, address, null, timeout, headers, mostBytes);

    /// <inheritdoc cref="Get"/>
    public static Loading<WebReply> Post(
        string address, Dictionary<string, string> form, float timeout = 15, Dictionary<string, string>? headers = null) =>
        Start(HttpMethod.Post, address, new FormUrlEncodedContent(form), timeout, headers);

    /// <inheritdoc cref="Get"/>
    public static Loading<WebReply> PostJson(string address, string json, float timeout = 15) =>
        Start(HttpMethod.Post, address, new StringContent(json, new MediaTypeHeaderValue("application/json")), timeout, null);

    /// <summary>
    /// Runs a wait off the main thread, and counts it among the requests under way. A client with its own transport needs it.
    /// </summary>
    public static async Task<T> Run<T>(Func<Task<T>> work)
    {
        // A test's clock stands still while requests are under way, and with it whoever goes on after an await on the main thread. So the
        // count falls on another one, but only once the caller is sure to go on in the next frame.
        var done = new TaskCompletionSource<Task<T>>();
        Interlocked.Increment(ref underWay);
        _ = Task.Run(work).ContinueWith(ended =>
        {
            done.SetResult(ended);
            Interlocked.Decrement(ref underWay);
        }, TaskScheduler.Default);
        return await await done.Task;
    }

    /// <summary>The body, while the caller waits: only for what can't go on without it.</summary>
    /// <exception cref="LoadingException">It failed.</exception>
    internal static byte[] GetNow(string address, float timeout = 15)
    {
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(timeout));
        try
        {
            return Task.Run(() => client.GetByteArrayAsync(address, limit.Token)).GetAwaiter().GetResult();
        }
        catch (Exception failure) when (failure is HttpRequestException or OperationCanceledException)
        {
            throw new LoadingException(failure.Message);
        }
    }

    static bool Accepts(object sender, X509Certificate? certificate, X509Chain? chain, SslPolicyErrors faults)
    {
        if (faults == SslPolicyErrors.None) return true;
        if (certificate is X509Certificate2 known && AcceptCertificate?.Invoke(known) == true) return true;

        // A network that wants a login first answers for the server, with a certificate of its own that may be old.
        if (faults.HasFlag(SslPolicyErrors.RemoteCertificateNameMismatch)) return false;

        DoubtsDate |= chain?.ChainStatus.Any(fault => fault.Status.HasFlag(X509ChainStatusFlags.NotTimeValid)) == true;
        return false;
    }

    static Loading<WebReply> Start(
        HttpMethod method, string address, HttpContent? body, float timeout, Dictionary<string, string>? headers,
        int mostBytes = int.MaxValue)
    {
        var loading = new Loading<WebReply>();
        KeyValuePair<string, string>[] headerCopy = [.. headers ?? []];
        Interlocked.Increment(ref underWay);
        Task.Run(Work);
        return loading;

        async Task Work()
        {
            var patience = timeout > 0 ? TimeSpan.FromSeconds(timeout) : Timeout.InfiniteTimeSpan;
            using var limit = new CancellationTokenSource(patience);
            try
            {
                using var request = new HttpRequestMessage(method, address) { Content = body };
                foreach (var (name, value) in headerCopy) SetHeader(request, name, value);
                var reply = await Send(request, loading, mostBytes, limit.Token, onPiece: () => limit.CancelAfter(patience));
                Frame.Post(() => Deliver(reply, loading));
            }
            catch (Exception exception)
            {
                string error = limit.IsCancellationRequested ? "Request timeout" : exception.Message;
                Frame.Post(() => loading.Fail(error));
            }

            Interlocked.Decrement(ref underWay);
        }
    }

    static void SetHeader(HttpRequestMessage request, string name, string value)
    {
        if (value.AsSpan().ContainsAny('\r', '\n'))
            throw new FormatException($"The header {name} holds a line break.");
        if (request.Headers.TryAddWithoutValidation(name, value) || request.Content == null) return;

        request.Content.Headers.Remove(name);
        request.Content.Headers.Add(name, value);
    }

    static async Task<WebReply> Send(
        HttpRequestMessage request, Loading loading, int mostBytes, CancellationToken cancel, Action onPiece)
    {
        using var response = await client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, cancel);
        using var stream = await response.Content.ReadAsStreamAsync(cancel);
        using var bytes = new MemoryStream();
        byte[] piece = new byte[32 * 1024];
        while (await stream.ReadAsync(piece, cancel) is > 0 and int count)
        {
            if (bytes.Length + count > mostBytes)
                throw new InvalidDataException($"The answer has more than {mostBytes} bytes.");

            bytes.Write(piece, 0, count);
            onPiece();
            if (response.Content.Headers.ContentLength is > 0 and long total)
                loading.Progress = Math.Min(1, (float)bytes.Length / total);
        }

        return new((int)response.StatusCode, bytes.ToArray());
    }

    static void Deliver(WebReply reply, Loading<WebReply> loading)
    {
        loading.Finish(reply);
        if (reply.Status >= 400) loading.Fail($"HTTP {reply.Status} {(HttpStatusCode)reply.Status}");
    }
}

public delegate Task PeerCheck(Stream connection, CancellationToken cancel);

public sealed class WebReply
{
    internal WebReply(int status, byte[] bytes)
    {
        Status = status;
        Bytes = bytes;
    }

    public int Status { get; }
    public byte[] Bytes { get; }

    /// <summary>The bytes as UTF-8.</summary>
    public string Text => field ??= Encoding.UTF8.GetString(Bytes).TrimStart('\uFEFF');
}
