using System.Buffers;
using System.Collections.Concurrent;
using System.Collections.Specialized;
using System.IO.Pipelines;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Helper;

namespace LocalServer;

/// <summary>
/// A minimal HTTP server on the loopback address, with only what a game client needs. Requests are read here and queued for the world's
/// loop like all others. Requests whose path doesn't begin with the key's root are refused, and so are those with an Origin header, which
/// come from a web page.
/// </summary>
sealed class WebDoor : IDisposable
{
    /// <summary>Maximum length of the request line and the headers together, in bytes.</summary>
    const int MaxHeadSize = 64 << 10;

    /// <summary>Above this number, the connection that has been idle the longest is closed.</summary>
    const int MaxConnections = 200;

    readonly World world;
    readonly DoorKey key;
    readonly TimeSpan patience;
    readonly TcpListener listener;
    readonly CancellationTokenSource closing = new();

    /// <summary>Open connections, each with the time when it was opened or last answered, in milliseconds since system start.</summary>
    readonly ConcurrentDictionary<Socket, long> open = [];

    /// <summary>Uses any free port if the wanted one is 0 or taken.</summary>
    /// <param name="patience">How long a connection may take to deliver its next request in full; two minutes by default.</param>
    public WebDoor(World world, DoorKey key, int wantedPort, TimeSpan? patience = null)
    {
        this.world = world;
        this.key = key;
        this.patience = patience ?? TimeSpan.FromMinutes(2);
        listener = NetHelper.Listen(wantedPort);
        _ = Task.Run(AcceptConnections);
    }

    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    public void Dispose()
    {
        closing.Cancel();
        listener.Dispose();

        // Close them immediately. A client that keeps such a connection would send this server the requests meant for the next one on the
        // port.
        foreach (var socket in open.Keys) socket.Dispose();
    }

    async Task AcceptConnections()
    {
        while (!closing.IsCancellationRequested)
        {
            try
            {
                _ = Serve(await listener.AcceptSocketAsync(closing.Token));
            }
            catch (Exception error) when (IsConnectionLost(error))
            {
                if (closing.IsCancellationRequested) return;

                // There may be too many open files. Retrying immediately would only fill the log.
                Log.Warning($"Local server: {error.Message}");
                await Task.Delay(100);
            }
        }
    }

    async Task Serve(Socket socket)
    {
        socket.NoDelay = true;
        open[socket] = Environment.TickCount64;
        if (open.Count > MaxConnections) CloseLongestIdle();

        await using var connection = new NetworkStream(socket, ownsSocket: true);
        var input = PipeReader.Create(connection);
        try
        {
            while (await HandleNextRequest(input) is { } answer)
            {
                open[socket] = Environment.TickCount64;
                await connection.WriteAsync(answer, closing.Token);
            }
        }
        catch (Exception error) when (IsConnectionLost(error))
        {
        }
        finally
        {
            open.Remove(socket, out _);
        }
    }

    void CloseLongestIdle()
    {
        var idlest = open.MinBy(connection => connection.Value).Key;
        if (open.Remove(idlest, out _)) idlest.Dispose();
    }

    /// <summary>Reads the next request and returns the answer; null if the connection is to be closed.</summary>
    async Task<byte[]?> HandleNextRequest(PipeReader input)
    {
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(closing.Token);
        limit.CancelAfter(patience);

        if (await ReadHead(input, limit.Token) is not [var first, .. var lines]) return null;
        if (key.Answer(Port, first) is { } proof) return Encoding.ASCII.GetBytes(proof);
        if (first.Split(' ') is not [var method, var address, _]) return null;

        var headers = ParseHeaders(lines);
        int length = int.TryParse(headers["Content-Length"] ?? "0", out int count) ? count : -1;
        if (length < 0 || length > MaxBodySizeAt(address)) return null;

        byte[] body = await ReadBody(input, length, limit.Token);
        bool isOurs = StartsWithRoot(address) && headers["Origin"] == null;
        if (!isOurs) return ToBytes(new WebAnswer(403));

        return ToBytes(await Ask(new WebCall(address[key.Root.Length..], body) { Method = method, Headers = headers }));
    }

    static NameValueCollection ParseHeaders(string[] lines)
    {
        NameValueCollection headers = [];
        foreach (string line in lines)
        {
            string name = line.Split(':')[0];
            string value = line[(line.IndexOf(':') + 1)..];
            headers.Add(name, value.Trim());
        }

        return headers;
    }

    /// <summary>Only callers who know the root may send more than <see cref="RouteAttribute.DefaultMaxBodySize"/>.</summary>
    int MaxBodySizeAt(string address) => StartsWithRoot(address)
        ? FeatureSet.MaxBodySizeAt(new WebCall(address[key.Root.Length..]).Path)
        : RouteAttribute.DefaultMaxBodySize;

    bool StartsWithRoot(string address) => address.StartsWith(key.Root, StringComparison.Ordinal);

    /// <summary>Returns the lines before the first empty one; null if the connection ends first or the head is too long.</summary>
    static async Task<string[]?> ReadHead(PipeReader input, CancellationToken limit)
    {
        while (true)
        {
            var read = await input.ReadAsync(limit);
            if (FindHead(read.Buffer) is var (head, end))
            {
                input.AdvanceTo(end);
                return head.Split("\r\n");
            }

            if (read.IsCompleted || read.Buffer.Length > MaxHeadSize) return null;
            input.AdvanceTo(read.Buffer.Start, read.Buffer.End);
        }
    }

    static (string Head, SequencePosition End)? FindHead(ReadOnlySequence<byte> received)
    {
        var reader = new SequenceReader<byte>(received);
        return reader.TryReadTo(out ReadOnlySequence<byte> head, "\r\n\r\n"u8) ? (Encoding.Latin1.GetString(head), reader.Position) : null;
    }

    static async Task<byte[]> ReadBody(PipeReader input, int length, CancellationToken limit)
    {
        if (length == 0) return [];

        var read = await input.ReadAtLeastAsync(length, limit);
        if (read.Buffer.Length < length) throw new EndOfStreamException();

        var body = read.Buffer.Slice(0, length);
        byte[] bytes = body.ToArray();
        input.AdvanceTo(body.End);
        return bytes;
    }

    Task<WebAnswer> Ask(WebCall call)
    {
        var answer = new TaskCompletionSource<WebAnswer>(TaskCreationOptions.RunContinuationsAsynchronously);
        world.Post(() => world.Handle(call, answer.SetResult));
        return answer.Task;
    }

    static byte[] ToBytes(WebAnswer answer)
    {
        var head = new StringBuilder($"HTTP/1.1 {answer.Status} {(HttpStatusCode)answer.Status}\r\n");
        head.Append($"Content-Type: {answer.ContentType}\r\nContent-Length: {answer.Body.Length}\r\n");
        foreach (var (name, value) in answer.Headers) head.Append($"{name}: {value}\r\n");
        return [.. Encoding.Latin1.GetBytes($"{head}\r\n"), .. answer.Body];
    }

    static bool IsConnectionLost(Exception error) =>
        error is IOException or SocketException or OperationCanceledException or ObjectDisposedException;
}
