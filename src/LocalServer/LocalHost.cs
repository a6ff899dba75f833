using System.Net;
using System.Security.Cryptography;
using System.Text.Json;
using Crypto;

namespace LocalServer;

/// <summary>The local server as its users see it: a world behind an HTTP door and a gateway, both for this machine only.</summary>
public sealed class LocalHost : IDisposable
{
    public const string EntrancePath = "/entrance";

    /// <summary>The domain of the chat's accounts. Its address is listed under the same name.</summary>
    public const string ChatDomain = "chat.localhost";

    /// <summary>Making a key is slow, and tests start many servers.</summary>
    static readonly Lazy<string> newKey = new(() =>
    {
        Rsa.Key(out string key, out _);
        return key;
    });

    /// <summary>
    /// A step takes milliseconds, and seconds where the disk is busy. What takes longer than this has gone wrong, and the program must
    /// still come to its end.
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

        // With the ports and the key of its last run, a server that starts again is found by a client that went on running.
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

    /// <summary>The root of the HTTP routes, without a closing slash. Whoever knows it may play: it is as secret as a password.</summary>
    public string Url => World.Addresses.Web;

    public string EntranceUrl => Url + EntrancePath;

    /// <summary>The saved game was played on elsewhere, or a backup was put in its place. This server no longer saves anything.</summary>
    public bool IsOvertaken => World.ReplacedFile != null;

    /// <summary>
    /// The ids of the devices that had played here when the server began, the last one first. They are all that proves who the players are.
    /// </summary>
    public IReadOnlyList<string> Devices { get; }

    internal World World { get; }

    /// <summary>Opens the doors. Nothing is answered until <see cref="Step"/> or <see cref="RunInBackground"/>.</summary>
    /// <exception cref="IOException">Another server has the data folder.</exception>
    public static LocalHost Start(ServerOptions options) => TryStart(options) ?? throw new IOException($"{options.DataFolder} is in use.");

    /// <summary>
    /// Runs a server in the background, unless one is running on the data folder: then <paramref name="started"/> is null.
    /// </summary>
    /// <returns>The <see cref="Url"/> of whichever it is.</returns>
    public static string StartOrJoin(ServerOptions options, out LocalHost? started)
    {
        // The other one may be just starting, or just ending.
        for (int tries = 0; tries < 100; tries++)
        {
            started = TryStart(options);
            started?.RunInBackground();
            if (ReadDoors(options) is { } doors)
            {
                var key = new DoorKey(doors.PrivateKey);
                bool isOpen = started != null || Task.Run(() => key.IsAt(doors.WebPort)).Result;
                if (isOpen) return Join(key, doors.WebPort);
            }

            Thread.Sleep(100);
        }

        throw new IOException($"{options.DataFolder} is held by a server that does not answer.");
    }

    static string Join(DoorKey key, int webPort)
    {
        // The other program may end before this one, and anybody may take the port then.
        Web.CheckPeer(webPort, (connection, cancel) => key.Check(webPort, connection, cancel));
        return WebUrl(key, webPort);
    }

    /// <summary>Handles what has come in and what is due. For tests, which keep the server on their own thread.</summary>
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

    /// <summary>Closes every connection, handles the requests that had arrived and saves.</summary>
    public void Dispose()
    {
        if (stopping) return;

        gateway.Dispose();
        chat.Dispose();
        stopping = true;
        if (loop == null) Finish();
        bool isStuck = loop?.Join(patience) == false;
        web.Dispose();

        // A stuck thread may still write, so the data folder stays claimed until the process ends.
        if (isStuck)
            Log.Error("The local server is stuck. What it was doing is not saved.");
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
        SafeFile.OwnFolder(options.DataFolder);
        if (SafeFile.TryClaim(Path.Combine(options.DataFolder, "running.lock")) is not { } claim) return null;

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

    /// <summary>Null also when the file is damaged: doors can be made anew.</summary>
    static Doors? ReadDoors(ServerOptions options)
    {
        if (!File.Exists(DoorsFile(options))) return null;

        try
        {
            var doors = JsonSerializer.Deserialize<Doors>(File.ReadAllBytes(DoorsFile(options)))!;
            using var rsa = RSA.Create();
            rsa.fromXmlString(doors.PrivateKey);

            // Throws for a number that is no port.
            foreach (int port in (int[])[doors.WebPort, doors.GatePort, doors.ChatPort])
                _ = new IPEndPoint(IPAddress.Loopback, port);

            return doors;
        }
        catch (Exception damage) // Each library throws something else at a text that it can't read.
        {
            Log.Warning($"Local server: the doors are made anew, since the old ones can't be read. {damage.Message}");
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
