using System.Net;
using Crypto;
using Helper;

namespace LocalServer;

/// <summary>The local server as its users see it: a world behind an HTTP door and a gateway, both for this machine only.</summary>
public sealed class LocalHost : IDisposable
{
    public const string EntrancePath = "/entrance";

    /// <summary>Behind which the chat's accounts stand, and the name under which its address is listed.</summary>
    public const string ChatDomain = "chat.localhost";

    /// <summary>Making a key is slow, and tests start many servers.</summary>
    static readonly Lazy<string> NewKey = new(() =>
    {
        Rsa.Key(out string key, out _);
        return key;
    });

    /// <summary>A step takes milliseconds. What takes longer than this has gone wrong, and the program must still come to its end.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    readonly FileStream claim;
    readonly Gateway gateway;
    readonly ChatDoor chat;
    readonly WebDoor web;
    Thread? loop;
    volatile bool stopping;

    LocalHost(ServerOptions options, FileStream claim)
    {
        this.claim = claim;
        World = new World(options);

        // With the ports and the key of its last run, a server that starts again is found by a client that went on running.
        var last = SaveFile.Read<Doors>(DoorsFile(options)) ?? new Doors(WebPort: 0, GatePort: 0, NewKey.Value);
        gateway = new Gateway(World, last.GatePort, last.PrivateKey);
        web = new WebDoor(World, last.WebPort);
        chat = new ChatDoor(World, last.ChatPort);
        World.Addresses = new Addresses(WebUrl(web.Port), $"{IPAddress.Loopback}:{gateway.Port}", gateway.PublicKey, $"{IPAddress.Loopback}:{chat.Port}");
        SaveFile.Write(DoorsFile(options), SaveFile.ToText(last with { WebPort = web.Port, GatePort = gateway.Port, ChatPort = chat.Port }));
    }

    /// <summary>The root of the HTTP routes, without a closing slash.</summary>
    public string Url => World.Addresses.Web;

    public string EntranceUrl => Url + EntrancePath;

    internal World World { get; }

    /// <summary>Opens the doors. Nothing is answered until <see cref="Step"/> or <see cref="RunInBackground"/>.</summary>
    /// <exception cref="IOException">Another server has the data folder.</exception>
    public static LocalHost Start(ServerOptions options) => TryStart(options) ?? throw new IOException($"{options.DataFolder} is in use.");

    /// <summary>Runs a server in the background, unless one is running on the data folder: then <paramref name="started"/> is null.</summary>
    /// <returns>The <see cref="Url"/> of whichever it is.</returns>
    public static string StartOrJoin(ServerOptions options, out LocalHost? started)
    {
        // The other one may be just starting, or just ending.
        for (int tries = 0; tries < 100; tries++)
        {
            started = TryStart(options);
            if (started != null) return started.RunInBackground().Url;
            if (SaveFile.Read<Doors>(DoorsFile(options)) is { } doors && NetHelper.Reachable(IPAddress.Loopback, doors.WebPort, 500))
                return WebUrl(doors.WebPort);

            Thread.Sleep(100);
        }
        throw new IOException($"{options.DataFolder} is held by a server that does not answer.");
    }

    /// <summary>Handles what has come in and what is due. For tests, which keep the server on their own thread.</summary>
    public void Step() => World.Step();

    public LocalHost RunInBackground()
    {
        loop = new Thread(() =>
        {
            while (!stopping) World.Step(waitMilliseconds: 50);
        }) { Name = "Local server", IsBackground = true };
        loop.Start();
        return this;
    }

    /// <summary>Closes every connection, handles the requests that had arrived and saves.</summary>
    public void Dispose()
    {
        if (stopping) return;

        stopping = true;
        if (loop?.Join(Patience) == false)
        {
            // Its thread may still write, so the data folder stays claimed until the process ends.
            Log.Error("The local server is stuck. What it was doing is not saved.");
            gateway.Dispose();
            chat.Dispose();
            web.Dispose();
            return;
        }

        gateway.Dispose();
        chat.Dispose();
        World.Step();
        web.Dispose();
        World.Save();
        claim.Dispose();
    }

    static LocalHost? TryStart(ServerOptions options)
    {
        Directory.CreateDirectory(options.DataFolder);
        FileStream claim;
        try
        {
            // The system lets go of it however the process ends.
            claim = File.Open(Path.Combine(options.DataFolder, "running.lock"), FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
        }
        catch (IOException)
        {
            return null;
        }

        try
        {
            return new LocalHost(options, claim);
        }
        catch
        {
            claim.Dispose();
            throw;
        }
    }

    static string DoorsFile(ServerOptions options) => Path.Combine(options.DataFolder, "doors.json");

    static string WebUrl(int port) => $"http://{IPAddress.Loopback}:{port}";

    sealed record Doors(int WebPort, int GatePort, string PrivateKey)
    {
        public int ChatPort { get; init; }
    }
}
