using System.Net;
using System.Net.Sockets;

namespace LocalServer;

/// <summary>HTTP on the loopback address. Requests are read here and wait in the world's queue like all others.</summary>
sealed class WebDoor : IDisposable
{
    const int LargestBody = 16 << 20;
    const int PortTries = 10;

    readonly World world;
    readonly HttpListener listener;

    /// <summary>Takes any free port when the wanted one is 0 or taken.</summary>
    public WebDoor(World world, int wantedPort)
    {
        this.world = world;
        for (int tries = 1; ; tries++)
        {
            Port = tries == 1 && wantedPort != 0 ? wantedPort : FreePort();
            listener = new HttpListener { Prefixes = { $"http://{IPAddress.Loopback}:{Port}/" } };
            try
            {
                listener.Start();
                break;
            }
            catch (HttpListenerException) when (tries < PortTries)
            {
                Log.Info($"Local server: port {Port} is taken.");
            }
        }
        _ = Task.Run(Listen);
    }

    public int Port { get; }

    public void Dispose() => listener.Abort();

    // The listener can't be asked for any port, so another program may still take this one first.
    static int FreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    async Task Listen()
    {
        while (listener.IsListening)
        {
            try
            {
                _ = Serve(await listener.GetContextAsync());
            }
            catch (Exception error) when (IsCutOff(error))
            {
                if (listener.IsListening) Log.Warning($"Local server: {error.Message}");
            }
        }
    }

    async Task Serve(HttpListenerContext context)
    {
        var response = context.Response;
        try
        {
            var answer = await Read(context.Request) is { } request ? await Ask(request) : new WebAnswer(413);
            response.StatusCode = answer.Status;
            response.ContentType = answer.ContentType;
            response.ContentLength64 = answer.Body.Length;
            foreach (var (name, value) in answer.Headers) response.AddHeader(name, value);
            await response.OutputStream.WriteAsync(answer.Body);
            response.Close();
        }
        catch (Exception error) when (IsCutOff(error))
        {
            response.Abort();
        }
    }

    Task<WebAnswer> Ask(WebCall call)
    {
        var answer = new TaskCompletionSource<WebAnswer>(TaskCreationOptions.RunContinuationsAsynchronously);
        world.Post(() => world.Handle(call, answer.SetResult));
        return answer.Task;
    }

    /// <summary>Null when the body is too large.</summary>
    static async Task<WebCall?> Read(HttpListenerRequest request)
    {
        var body = new MemoryStream();
        byte[] chunk = new byte[16 << 10];
        for (int count; (count = await request.InputStream.ReadAsync(chunk)) > 0;)
        {
            if (body.Length + count > LargestBody) return null;
            body.Write(chunk, 0, count);
        }
        return new WebCall(request.Url!.PathAndQuery, body.ToArray()) { Method = request.HttpMethod, Headers = request.Headers };
    }

    static bool IsCutOff(Exception error) => error is HttpListenerException or IOException or InvalidOperationException;
}
