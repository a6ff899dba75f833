using System.Collections.Concurrent;
using System.Net;
using System.Net.NetworkInformation;

namespace LocalServer.Tests;

public sealed class DoorTests : IDisposable
{
    readonly TempFolder data = new();

    ServerOptions Options => new(data.Path, TestTables.Of()) { Record = true };

    public void Dispose() => data.Dispose();

    [Fact]
    public void Two_players_come_through_entrance_and_gateway_and_are_answered_in_order()
    {
        using var host = LocalHost.Start(Options).RunInBackground();
        using var first = new BareClient(host.EntranceUrl);
        using var second = new BareClient(host.EntranceUrl);

        Assert.NotEqual(first.LogIn("one").playerID, second.LogIn("two").playerID);
        for (int i = 0; i < 100; i++) first.Send(new AuthReq { userType = "anonymous", userName = $"device {i}" });

        long[] accounts = [.. Enumerable.Range(0, 100).Select(_ => first.Next<AuthAck>().accountID)];
        Assert.Equal(accounts.Distinct().Order(), accounts);
    }

    [Fact]
    public void A_second_start_joins_and_a_later_one_has_the_same_doors()
    {
        string url = LocalHost.StartOrJoin(Options, out var first);
        var addresses = first!.World.Addresses;

        Assert.Equal(url, LocalHost.StartOrJoin(Options, out var second));
        Assert.Null(second);

        first.Dispose();
        using var third = LocalHost.Start(Options);
        Assert.Equal(addresses, third.World.Addresses);
    }

    [Fact]
    public void What_a_kill_leaves_on_disk_holds_the_last_change_and_is_private()
    {
        using var host = LocalHost.Start(Options).RunInBackground();
        using var client = new BareClient(host.EntranceUrl);
        long id = client.LogIn("device", name: "Marigold").playerID;

        // The server is never told to stop or to save.
        Assert.Equal("Marigold", new World(Options).FindPlayer(id)!.Head.name);
        if (OperatingSystem.IsWindows()) return;
        foreach (string file in Directory.GetFiles(data.Path, "*.json", SearchOption.AllDirectories))
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
    }

    [Fact]
    public void A_file_is_whole_whenever_it_is_looked_at()
    {
        string path = Path.Combine(data.Path, "state.json");
        string[] texts = [new('a', 300_000), new('b', 200_000)];
        SaveFile.Write(path, texts[0]);
        var writer = new Thread(() =>
        {
            for (int i = 0; i < 30; i++) SaveFile.Write(path, texts[i % 2]);
        });

        writer.Start();
        while (writer.IsAlive) Assert.True(texts.Contains(File.ReadAllText(path)));
    }

    [Fact]
    public void All_doors_listen_on_loopback_only()
    {
        using var host = LocalHost.Start(Options);
        int[] ports = [new Uri(host.Url).Port, IPEndPoint.Parse(host.World.Addresses.Gate).Port, IPEndPoint.Parse(host.World.Addresses.Chat).Port];

        var listening = IPGlobalProperties.GetIPGlobalProperties().GetActiveTcpListeners().Where(door => ports.Contains(door.Port));

        Assert.Equal([IPAddress.Loopback, IPAddress.Loopback, IPAddress.Loopback], listening.Select(door => door.Address));
    }

    [Fact]
    public void Garbage_ends_that_connection_and_no_other()
    {
        using var host = LocalHost.Start(Options);
        using var good = new BareClient(host.EntranceUrl, host.Step);
        using var bad = new BareClient(host.EntranceUrl, host.Step);

        bad.SendBody([1, 2, 3, 4, 5]);
        bad.Until(() => bad.IsClosed);

        Assert.Equal(ErrCodeSuccess, good.LogIn("device").errCode);
    }

    [Fact]
    public async Task Routes_answer_by_path_and_the_script_can_stand_in()
    {
        using var host = LocalHost.Start(Options).RunInBackground();
        using var http = new HttpClient { BaseAddress = new Uri(host.Url) };
        async Task<int> Status(string path) => (int)(await http.GetAsync(path, TestContext.Current.CancellationToken)).StatusCode;
        host.World.Script.ReplaceWeb("/entrance", new WebAnswer(503));

        Assert.Equal((503, 200, 404), (await Status("/entrance"), await Status("/entrance?client_id=j6:1"), await Status("/entrance2")));
    }

    [Fact]
    public void A_server_that_is_stuck_keeps_nobody_from_ending()
    {
        using ManualResetEventSlim stuck = new(), release = new(), written = new();
        var host = LocalHost.Start(Options).RunInBackground();
        host.World.Post(() =>
        {
            host.World.WhenSaved(written.Set);
            stuck.Set();
            release.Wait();
        });

        // Else the server might end before it comes to that work.
        stuck.Wait();

        host.Dispose();

        Assert.False(release.IsSet);
        release.Set();
        written.Wait();
    }

    [Fact]
    public void Neither_key_nor_token_nor_device_reaches_the_log()
    {
        ConcurrentQueue<string> lines = [];
        void Keep(LogLevel level, string text, string stack) => lines.Enqueue(text);
        Log.Written += Keep;
        using var host = LocalHost.Start(Options);
        using (var client = new BareClient(host.EntranceUrl, host.Step)) client.LogIn("secret device");
        Log.Written -= Keep;

        string log = string.Join('\n', lines);
        Assert.Contains("NetClient Connect", log);
        Assert.All(["secret device", "<Modulus>", host.World.Accounts.All[0].Token], secret => Assert.DoesNotContain(secret, log));
    }
}
