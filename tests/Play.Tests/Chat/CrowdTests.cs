using System.Net;
using System.Net.Sockets;
using System.Text.Json;
using Net.Xmpp;

namespace Testing;

public sealed class CrowdTests
{
    /// <summary>The system limits the number of files and connections that a program can open.</summary>
    [Fact]
    public void Thousands_of_idle_connections_dont_lock_players_out_for_long()
    {
        using var data = new TempFolder();
        var options = Launcher.Servers.LocalOptions(data.Path, Repo.Content);
        string doors = Path.Combine(options.DataFolder, "doors.json");
        using var child = ChildGame.Limited(data.Path, "ulimit -n 1000");
        Assert.True(SpinWait.SpinUntil(() => File.Exists(doors), TimeSpan.FromMinutes(1)), child.Output);

        var ports = JsonDocument.Parse(File.ReadAllText(doors)).RootElement;
        int chat = ports.GetProperty("ChatPort").GetInt32();
        int web = ports.GetProperty("WebPort").GetInt32();
        foreach (int port in new[] { chat, web, ports.GetProperty("GatePort").GetInt32() }) FloodWithConnections(port);
        Assert.False(child.HasEnded, child.Output);

        var account = new XmppAccount($"nobody@{LocalHost.ChatDomain}", () => "wrong", $"{IPAddress.Loopback}", chat);
        var refusal = Record.Exception(() =>
            XmppClient.SignIn(account, new CancellationTokenSource(10_000).Token).GetAwaiter().GetResult());
        Assert.Equal("The sign-in failed: not-authorized", refusal?.Message);
        using var client = new HttpClient { Timeout = TimeSpan.FromSeconds(10) };
        Assert.Equal(HttpStatusCode.Forbidden, client.GetAsync($"http://127.0.0.1:{web}/").Result.StatusCode);
    }

    static void FloodWithConnections(int port)
    {
        List<Socket> crowd = [];
        for (int i = 0; i < 1500; i++)
        {
            var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { Blocking = false };
            crowd.Add(socket);
            try
            {
                socket.Connect(IPAddress.Loopback, port);
            }
            catch (SocketException waiting) when (waiting.SocketErrorCode is SocketError.WouldBlock or SocketError.InProgress)
            {
                // The connection continues in the background.
            }
        }

        Thread.Sleep(1000);
        foreach (var socket in crowd) socket.Dispose();
        Thread.Sleep(500);
    }
}
