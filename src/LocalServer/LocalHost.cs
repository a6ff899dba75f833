using System.Net;
using System.Security.Cryptography;
using System.Text.Json;
using Crypto;

namespace LocalServer;

/// <summary>
/// The local server for its users: a world that can be reached by HTTP, gateway and chat, but only from this machine.
/// </summary>
public sealed class LocalHost : IDisposable
{
    public const string EntrancePath = "/entrance";

    /// <summary>Domain of the chat accounts. The chat's address is listed under the same name.</summary>
    public const string ChatDomain = "chat.localhost";

    /// <summary>Created once for all servers, because it takes a while, and tests start many of them.</summary>
    static readonly Lazy<string> newKey = new(() =>
    {
        Rsa.Key(out string key, out _);
        return key;
    });

    /// <summary>
    /// How long to wait for the server to finish. A step takes milliseconds, or seconds if the disk is busy. If it takes longer, something
    /// is wrong, but the program still has to end.
    /// </summary>
    static readonly TimeSpan patience = TimeSpan.FromSeconds(15);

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
        Devices = [.. World.Accounts.Devices];

        // Use the ports and the key of the last run, so that a client that is still running finds the restarted server.
        var last = ReadDoors(options) ?? new Doors(WebPort: 0, GatePort: 0, newKey.Value);
        var key = new DoorKey(last.PrivateKey);
        gateway = new Gateway(World, last.GatePort, last.PrivateKey);
        web = new WebDoor(World, key, last.WebPort);
        chat = new ChatDoor(World, last.ChatPort);
        World.Addresses = new Addresses(
            WebUrl(key, web.Port), $"{IPAddress.Loopback}:{gateway.Port}", gateway.PublicKey, $"{IPAddress.Loopback}:{chat.Port}");
        var doors = last with { WebPort = web.Port, GatePort = gateway.Port, ChatPort = chat.Port };
        SafeFile.Write(DoorsFile(options), JsonSerializer.SerializeToUtf8Bytes(doors));
    }

    /// <summary>
    /// Root of the HTTP routes, without a trailing slash. It is as secret as a password, because it gives access to the game.
    /// </summary>
    public string Url => World.Addresses.Web;

    public string EntranceUrl => Url + EntrancePath;

    /// <summary>
    /// Whether the saved game was continued elsewhere, or replaced by a backup. If so, this server no longer saves the game.
    /// </summary>
    public bool IsOverwritten => World.ReplacedFile != null;

    /// <summary>
    /// The <see cref="Accounts.Devices"/> when the server was started. Without a passport, the id is the only proof of who a player is.
    /// </summary>
    public IReadOnlyList<string> Devices { get; }

    internal World World { get; }

    /// <summary>Opens the ports. Call <see cref="Step"/> or <see cref="RunInBackground"/> to handle requests.</summary>
    /// <exception cref="IOException">Another server is using the data folder, or a file in it can't be read or written.</exception>
    public static LocalHost Start(ServerOptions options) => TryStart(options) ?? throw new IOException($"{options.DataFolder} is in use.");

    /// <summary>Runs a server in the background. If one is already using the data folder, <paramref name="started"/> is null.</summary>
    /// <returns>The <see cref="Url"/> of the server that is running.</returns>
    public static string StartOrJoin(ServerOptions options, out LocalHost? started)
    {
        // The other server may just be starting or stopping.
        for (int tries = 0; tries < 100; tries++)
        {
            started = TryStart(options);
            started?.RunInBackground();
            if (ReadDoors(options) is { } doors)
            {
                var key = new DoorKey(doors.PrivateKey);
                bool isOpen = started != null || Task.Run(() => key.IsServedAt(doors.WebPort)).Result;
                if (isOpen) return Join(key, doors.WebPort);
            }

            Thread.Sleep(100);
        }

        throw new IOException($"{options.DataFolder} is in use by a server that doesn't respond.");
    }

    static string Join(DoorKey key, int webPort)
    {
        // The other program may end before this one. After that, any program could use the port.
        Web.CheckPeer(webPort, (connection, cancel) => key.Check(webPort, connection, cancel));
        return WebUrl(key, webPort);
    }

    /// <summary>
    /// Handles all requests that have arrived and everything that is due. For tests, which run the server on their own thread.
    /// </summary>
    public void Step() => World.Step();

    public LocalHost RunInBackground()
    {
        loop = new Thread(() =>
        {
            while (!stopping) World.Step(waitMilliseconds: 50);
            Finish();
        })
        { Name = "Local server", IsBackground = true };
        loop.Start();
        return this;
    }

    /// <summary>Stops the server. Requests that have already arrived are still handled and saved.</summary>
    public void Dispose()
    {
        if (stopping) return;

        gateway.Dispose();
        chat.Dispose();
        stopping = true;
        if (loop == null) Finish();
        bool isStuck = loop?.Join(patience) == false;
        web.Dispose();

        // A stuck thread may still write, so the data folder stays claimed.
        if (isStuck)
            Log.Error("The local server is stuck. Its last changes aren't saved.");
        else
            claim.Dispose();
    }

    void Finish()
    {
        World.Step();
        World.Save();
    }

    static LocalHost? TryStart(ServerOptions options)
    {
        SafeFile.CreatePrivateFolder(options.DataFolder);
        if (SafeFile.TryLock(Path.Combine(options.DataFolder, "running.lock")) is not { } claim) return null;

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

    /// <summary>Returns null if the file is missing or can't be read. Ports and key can be created again.</summary>
    static Doors? ReadDoors(ServerOptions options)
    {
        if (!File.Exists(DoorsFile(options))) return null;

        try
        {
            var doors = JsonSerializer.Deserialize<Doors>(File.ReadAllBytes(DoorsFile(options)))!;
            using var rsa = RSA.Create();
            rsa.fromXmlString(doors.PrivateKey);

            // This throws if a number isn't a valid port.
            foreach (int port in (int[])[doors.WebPort, doors.GatePort, doors.ChatPort])
                _ = new IPEndPoint(IPAddress.Loopback, port);

            return doors;
        }
        catch (Exception damage) // Each library throws a different exception for text that it can't read.
        {
            Log.Warning($"Local server: new ports and keys are created, because the old ones can't be read. {damage.Message}");
            return null;
        }
    }

    static string DoorsFile(ServerOptions options) => Path.Combine(options.DataFolder, "doors.json");

    static string WebUrl(DoorKey key, int port) => $"http://{IPAddress.Loopback}:{port}{key.Root}";

    sealed record Doors(int WebPort, int GatePort, string PrivateKey)
    {
        public int ChatPort { get; init; }
    }
}
