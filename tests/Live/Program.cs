using System.Net.Sockets;
using System.Text;
using Live;
using Testing;

// live begin STAGE   plays from that stage on, and waits for commands
// live join GAME     joins the server of the other game as a second player
// live CODE          runs C# in the game and prints the result
string address = AddressOf(Environment.GetEnvironmentVariable("LIVE") ?? "1");

if (args is ["begin", var stage])
{
    File.Delete(address);
    Play.AtStage(int.Parse(stage), Listen, window: true, Life.New);
}
else if (args is ["join", var host])
{
    File.Delete(address);
    Play.AsGuest(() => PassFrame(AddressOf(host)), Listen);
}
else
{
    Console.Write(Ask(address, args is [var code] ? code : Console.In.ReadToEnd()));
}

static string AddressOf(string game) => Path.Combine(Repo.Artifacts, $"live-{game}");

static string Ask(string address, string order)
{
    using var line = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
    line.Connect(new UnixDomainSocketEndPoint(address));
    line.Send(Encoding.UTF8.GetBytes(order));
    line.Shutdown(SocketShutdown.Send);
    using MemoryStream answer = new();
    byte[] part = new byte[4096];
    while (line.Receive(part) is > 0 and var length) answer.Write(part, 0, length);
    return Encoding.UTF8.GetString(answer.ToArray());
}

// An empty command steps a frame of that game for the second player.
static PlayDriver.RemoteServer PassFrame(string address) => Ask(address, "").Split(' ') is [var url, var ticks]
    ? new(url, new(long.Parse(ticks), DateTimeKind.Utc))
    : throw new IOException($"There is no game to join at {address}.");

static string StepForGuest(PlayDriver game)
{
    game.HasGuest = true;
    game.Frames();
    return $"{game.Server.Addresses.Web} {Clock.UtcNow.Ticks}";
}

void Listen(PlayDriver game)
{
    CodeRunner orders = new(game);
    using var door = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
    door.Bind(new UnixDomainSocketEndPoint(address));
    door.Listen();
    while (true)
    {
        while (game.HasGuest && !door.Poll(TimeSpan.FromMilliseconds(1), SelectMode.SelectRead))
            game.Server.Step();

        using NetworkStream caller = new(door.Accept(), ownsSocket: true);
        using StreamReader reader = new(caller);
        string code = reader.ReadToEnd();
        caller.Write(Encoding.UTF8.GetBytes(code == "" ? StepForGuest(game) : orders.Execute(code) + "\n"));
    }
}
