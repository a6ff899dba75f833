using System.Net.Sockets;
using System.Text;
using Live;
using Testing;

// live begin STAGE   plays from that stage on, and waits for orders
// live CODE          has that game run C#, and prints what it gives
string address = Path.Combine(Repo.Artifacts, $"live-{Environment.GetEnvironmentVariable("LIVE") ?? "1"}");

if (args is ["begin", var stage])
{
    File.Delete(address);
    Play.AtStage(int.Parse(stage), game => Listen(new(game)), window: true, Life.New);
}
else
{
    using var line = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
    line.Connect(new UnixDomainSocketEndPoint(address));
    line.Send(Encoding.UTF8.GetBytes(args is [var code] ? code : Console.In.ReadToEnd()));
    line.Shutdown(SocketShutdown.Send);
    using var screen = Console.OpenStandardOutput();
    byte[] part = new byte[4096];
    while (line.Receive(part) is > 0 and var length) screen.Write(part, 0, length);
}

void Listen(Orders orders)
{
    using var door = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
    door.Bind(new UnixDomainSocketEndPoint(address));
    door.Listen();
    while (true)
    {
        using NetworkStream caller = new(door.Accept(), ownsSocket: true);
        using StreamReader code = new(caller);
        caller.Write(Encoding.UTF8.GetBytes(orders.Carry(code.ReadToEnd()) + "\n"));
    }
}
