using System.Collections.Concurrent;
using System.Net;
using System.Net.Http.Headers;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using System.Text;

namespace Platform;

/// <summary>
/// Sends requests in the background and delivers the answers on the main thread. A failure sets an error on the loading. With a status of
/// 400 or more, it has a result as well.
/// </summary>
public static class Web
{
    static readonly ConcurrentDictionary<int, PeerCheck> peerChecks = [];

    /// <summary>
    /// How long an idle connection is kept for the next request. If the player has changed networks meanwhile, a connection may seem alive
    /// but never answer again.
    /// </summary>
    public static readonly TimeSpan MaxIdleTime = TimeSpan.FromSeconds(10);

    static readonly HttpClient client = new(new SocketsHttpHandler
    {
        AutomaticDecompression = DecompressionMethods.All,
        Proxy = new OutboundProxy(),
        ConnectCallback = Connect,
        PooledConnectionIdleTimeout = MaxIdleTime,
        SslOptions = { RemoteCertificateValidationCallback = ValidateCertificate },
    })
    { Timeout = Timeout.InfiniteTimeSpan };

    static int inFlight;

    /// <summary>Number of requests in progress. A test's clock waits for them.</summary>
    internal static int InFlight => inFlight;

    /// <summary>
    /// If set, decides on another thread about certificates that the system doesn't trust. The game doesn't set it, so they are refused.
    /// </summary>
    public static Func<X509Certificate2, bool>? AcceptCertificate { get; set; }

    /// <summary>
    /// Whether a server was refused because its certificate isn't valid on this machine's date. Usually, it is the date that is wrong.
    /// </summary>
    public static bool SuspectsWrongDate { get; private set; }

    /// <summary>Checks each new connection to that port of this machine before a request is sent.</summary>
    /// <param name="check">Throws an <see cref="IOException"/> if the wrong program has answered.</param>
    public static void CheckPeer(int port, PeerCheck check) => peerChecks[port] = check;

    /// <summary>Resets everything that belongs to the world that has ended.</summary>
    internal static void Clear()
    {
        peerChecks.Clear();
        SuspectsWrongDate = false;
    }

    /// <summary>
    /// Opens a connection and checks the peer. Must be used by the handler of every client that may connect to this machine.
    /// </summary>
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

    /// <param name="timeout">Seconds without receiving any data until it fails. 0 for no limit.</param>
    /// <param name="maxBytes">Maximum size of the unpacked answer. The request fails if it is longer.</param>
    public static Loading<WebReply> Get(
        string address, float timeout = 15, Dictionary<string, string>? headers = null, int maxBytes = int.MaxValue) =>
        Start(HttpMethod.Get, address, null, timeout, headers, maxBytes);

    /// <inheritdoc cref="Get"/>
    public static Loading<WebReply> Post(
        string address, Dictionary<string, string> form, float timeout = 15, Dictionary<string, string>? headers = null) =>
        Start(HttpMethod.Post, address, new FormUrlEncodedContent(form), timeout, headers);

    /// <inheritdoc cref="Get"/>
    public static Loading<WebReply> PostJson(string address, string json, float timeout = 15) =>
        Start(HttpMethod.Post, address, new StringContent(json, new MediaTypeHeaderValue("application/json")), timeout, null);

    /// <summary>
    /// Runs work on another thread and counts it as a request in progress. For clients with their own transport, and for slow work such as
    /// decoding pictures.
    /// </summary>
    public static async Task<T> Run<T>(Func<Task<T>> work)
    {
        // A test's clock, and with it the code after an await on the main thread, stops while requests are in progress. The count must
        // therefore be decremented on another thread, but only once the caller is sure to continue in the next frame.
        var done = new TaskCompletionSource<Task<T>>();
        Interlocked.Increment(ref inFlight);
        _ = Task.Run(work).ContinueWith(ended =>
        {
            done.SetResult(ended);
            Interlocked.Decrement(ref inFlight);
        }, TaskScheduler.Default);
        return await await done.Task;
    }

    /// <summary>Blocks until the body has arrived, and returns it. Only for callers that can't continue without it.</summary>
    /// <exception cref="LoadingException">The request failed.</exception>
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

    static bool ValidateCertificate(object sender, X509Certificate? certificate, X509Chain? chain, SslPolicyErrors faults)
    {
        if (faults == SslPolicyErrors.None) return true;
        if (certificate is X509Certificate2 x509 && AcceptCertificate?.Invoke(x509) == true) return true;

        // A network with a login page answers in place of the server, with its own certificate, which may have expired.
        if (faults.HasFlag(SslPolicyErrors.RemoteCertificateNameMismatch)) return false;

        SuspectsWrongDate |= chain?.ChainStatus.Any(fault => fault.Status.HasFlag(X509ChainStatusFlags.NotTimeValid)) == true;
        return false;
    }

    static Loading<WebReply> Start(
        HttpMethod method, string address, HttpContent? body, float timeout, Dictionary<string, string>? headers,
        int maxBytes = int.MaxValue)
    {
        var loading = new Loading<WebReply>();
        KeyValuePair<string, string>[] headerCopy = [.. headers ?? []];
        Interlocked.Increment(ref inFlight);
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
                var reply = await Send(request, loading, maxBytes, limit.Token, onPiece: () => limit.CancelAfter(patience));
                Frame.Post(() => Deliver(reply, loading));
            }
            catch (Exception exception)
            {
                string error = limit.IsCancellationRequested ? "Request timeout" : exception.Message;
                Frame.Post(() => loading.Fail(error));
            }

            Interlocked.Decrement(ref inFlight);
        }
    }

    static void SetHeader(HttpRequestMessage request, string name, string value)
    {
        if (value.AsSpan().ContainsAny('\r', '\n'))
            throw new FormatException($"The header {name} contains a line break.");
        if (request.Headers.TryAddWithoutValidation(name, value) || request.Content == null) return;

        request.Content.Headers.Remove(name);
        request.Content.Headers.Add(name, value);
    }

    static async Task<WebReply> Send(
        HttpRequestMessage request, Loading loading, int maxBytes, CancellationToken cancel, Action onPiece)
    {
        using var response = await client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, cancel);
        using var stream = await response.Content.ReadAsStreamAsync(cancel);
        using var bytes = new MemoryStream();
        byte[] piece = new byte[32 * 1024];
        while (await stream.ReadAsync(piece, cancel) is > 0 and int count)
        {
            if (bytes.Length + count > maxBytes)
                throw new InvalidDataException($"The answer has more than {maxBytes} bytes.");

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
