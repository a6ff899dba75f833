/*
 * Runs the host against real sockets on this machine and checks connections, access, shutdown,
 * file contents and logging. Most tests start a LocalHost on the temporary folder and talk to it
 * through BareClient or the HTTP client. The host either works in the background or is advanced by
 * host.Step, which the test hands to its clients. Hosts and worlds created within one test share
 * state only through the folder given by Options, so a later one sees what an earlier one stored.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Text;

namespace LocalServer.Tests;

public sealed class DoorTests : IDisposable
{
    readonly TempFolder data = new();
    /// <summary>
    /// Connections are opened by Web.Connect, which sends a PROVE line before any HTTP request goes
    /// out.
    /// </summary>
    readonly HttpClient http = new(new SocketsHttpHandler { ConnectCallback = Web.Connect });

    /// <summary>
    /// Builds new options on each use, but with the same folder, so a second host or World finds
    /// the files of the first.
    /// </summary>
    ServerOptions Options => new(data.Path, TestTables.Of()) { Record = true };

    public void Dispose()
    {
        http.Dispose();
        data.Dispose();
    }

    [Fact]
    public void Two_players_connect_through_entrance_and_gateway_and_are_answered_in_order()
    {
        using var host = LocalHost.Start(Options).RunInBackground();
        using var first = new BareClient(host.EntranceUrl);
        using var second = new BareClient(host.EntranceUrl);

        Assert.NotEqual(first.LogIn("one").playerID, second.LogIn("two").playerID);
        for (int i = 0; i < 100; i++)
            first.Send(new AuthReq { userType = "anonymous", userName = $"device {i}" });

        // Each device name is new and account ids rise, so the ids show the order in which the
        // requests were answered. A repeated id would make the expected list shorter than 100 and
        // fail as well.
        long[] accounts = [.. Enumerable.Range(0, 100).Select(_ => first.Next<AuthAck>().accountID)];
        Assert.Equal(accounts.Distinct().Order(), accounts);
    }

    [Fact]
    public void A_second_start_joins_the_running_server_and_a_later_one_keeps_the_same_addresses()
    {
        string url = LocalHost.StartOrJoin(Options, out var first);
        var addresses = first!.World.Addresses;

        // The first host still runs here, so this call returns its address and no host of its own.
        Assert.Equal(url, LocalHost.StartOrJoin(Options, out var second));
        Assert.Null(second);

        // Frees the ports, which the third host needs in order to listen on the same addresses.
        first.Dispose();
        using var third = LocalHost.Start(Options);
        Assert.Equal(addresses, third.World.Addresses);
    }

    [Fact]
    public void After_a_kill_the_files_contain_the_last_change_and_are_private()
    {
        using var host = LocalHost.Start(Options).RunInBackground();
        using var client = new BareClient(host.EntranceUrl);
        long id = client.LogIn("device", name: "Marigold").playerID;

        // The server isn't asked to stop or to save before this.
        Assert.Equal("Marigold", new World(Options).FindPlayer(id)!.Head.name);
        // Unix file modes can't be read on Windows. Elsewhere the folder must have mode 700 and
        // each JSON file mode 600.
        if (OperatingSystem.IsWindows()) return;
        Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute, File.GetUnixFileMode(data.Path));
        foreach (string file in Directory.GetFiles(data.Path, "*.json", SearchOption.AllDirectories))
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
    }

    [Fact]
    public void A_file_is_complete_at_any_time_it_is_read()
    {
        string path = Path.Combine(data.Path, "state.json");
        // The texts differ in letter and length, so a mixture, a cut file or an empty one equals
        // neither.
        string[] texts = [new('a', 300_000), new('b', 200_000)];
        // Written before the thread starts, so the reader finds a file from its first pass on.
        SafeFile.Write(path, texts[0]);
        var writer = new Thread(() =>
        {
            for (int i = 0; i < 30; i++) SafeFile.Write(path, texts[i % 2]);
        });

        writer.Start();
        while (writer.IsAlive) Assert.True(texts.Contains(File.ReadAllText(path)));
    }

    [Fact]
    public void The_server_listens_on_loopback_only()
    {
        using var host = LocalHost.Start(Options);
        int[] ports =
        [
            new Uri(host.Url).Port, IPEndPoint.Parse(host.World.Addresses.Gate).Port, IPEndPoint.Parse(host.World.Addresses.Chat).Port,
        ];

        // The system lists the listeners of all programs, so they are narrowed down to the three
        // ports. A second listener on one of these ports, for example on an outside address, would
        // lengthen the list and fail the comparison.
        var listening = IPGlobalProperties.GetIPGlobalProperties().GetActiveTcpListeners().Where(door => ports.Contains(door.Port));

        Assert.Equal([IPAddress.Loopback, IPAddress.Loopback, IPAddress.Loopback], listening.Select(door => door.Address));
    }

    [Fact]
    public void Invalid_data_closes_only_its_own_connection()
    {
        using var host = LocalHost.Start(Options);
        using var good = new BareClient(host.EntranceUrl, host.Step);
        using var bad = new BareClient(host.EntranceUrl, host.Step);

        bad.SendBody([1, 2, 3, 4, 5]);
        // Waits for the close, so that the login below happens after the server has dealt with the
        // invalid bytes.
        bad.Until(() => bad.IsClosed);

        Assert.Equal(ErrCodeSuccess, good.LogIn("device").errCode);
    }

    [Fact]
    public void A_flood_of_requests_closes_only_its_own_connection()
    {
        using var host = LocalHost.Start(Options);
        using var good = new BareClient(host.EntranceUrl, host.Step);
        using var bad = new BareClient(host.EntranceUrl, host.Step);
        // The answers are never read, and the loop below ends only when the server closes the
        // connection.
        var request = new AuthReq { userType = AuthFeature.Anonymous, userName = "device" };

        while (!bad.IsClosed) bad.Send(request);

        Assert.Equal(ErrCodeSuccess, good.LogIn("device").errCode);
    }

    [Fact]
    public async Task Routes_answer_by_exact_path_and_a_script_can_replace_the_answer()
    {
        using var host = LocalHost.Start(Options).RunInBackground();
        async Task<int> Status(string path) =>
            (int)(await http.GetAsync(host.Url + path, TestContext.Current.CancellationToken)).StatusCode;
        host.World.Script.ReplaceWeb("/entrance", new WebAnswer(503));

        // The replacement applies to the bare path only. With a query the request still reaches
        // the normal route, and a path that merely begins with the same text finds none.
        Assert.Equal((503, 200, 404), (await Status("/entrance"), await Status("/entrance?client_id=j6:1"), await Status("/entrance2")));
    }

    /// <summary>
    /// The placeholder stands for the path of the host's address, which contains the key. The cases
    /// are no key, a wrong key, the right key with an Origin header as browsers send it, and the
    /// right key alone.
    /// </summary>
    [Theory]
    [InlineData("/entrance", "", HttpStatusCode.Forbidden)]
    [InlineData("/access_key=00/entrance", "", HttpStatusCode.Forbidden)]
    [InlineData("{0}/entrance", "http://example.org", HttpStatusCode.Forbidden)]
    [InlineData("{0}/entrance", "", HttpStatusCode.OK)]
    public async Task Requests_without_the_key_or_from_a_web_page_are_refused(string path, string origin, HttpStatusCode expected)
    {
        using var host = LocalHost.Start(Options).RunInBackground();
        var root = new Uri(host.Url);
        // Paths without a placeholder pass through Format unchanged. As each path starts with a
        // slash, it replaces the whole path of the root, including the key.
        var request = new HttpRequestMessage(HttpMethod.Get, new Uri(root, string.Format(path, root.AbsolutePath)));
        if (origin != "") request.Headers.Add("Origin", origin);

        Assert.Equal(expected, (await http.SendAsync(request, TestContext.Current.CancellationToken)).StatusCode);
    }

    [Fact]
    public async Task A_program_that_has_taken_the_port_receives_no_secrets()
    {
        string url = LocalHost.StartOrJoin(Options, out var host);
        // Gives up the port so that the impostor can take it, while the address with the key stays
        // in use by the client.
        host!.Dispose();
        using var impostor = new TcpListener(IPAddress.Loopback, new Uri(url).Port);
        impostor.Start();
        // Has to be waiting before the request is made, because the client expects a reply to its
        // first line. The reply is a plain HTTP success, which must not count as proof.
        var heard = Task.Run(async () =>
        {
            using var client = await impostor.AcceptTcpClientAsync();
            var connection = client.GetStream();
            string line = new StreamReader(connection).ReadLine()!;
            connection.Write("HTTP/1.1 200 OK\r\nContent-Length: 40\r\n\r\nCome in, whoever you are, and be welcome."u8);
            return line;
        });

        await Assert.ThrowsAsync<HttpRequestException>(() =>
            http.GetAsync(url + LocalHost.EntrancePath, TestContext.Current.CancellationToken));

        // The first line must be the challenge. A GET line would have given away the key, which is
        // part of the path.
        Assert.StartsWith("PROVE ", await heard);
    }

    /// <summary>
    /// The input stops before the first byte, within the headers, after 4 of 9 body bytes, and
    /// before a body announced as 70000 bytes.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("GET /entrance HTTP/1.1\r\nHost: here")]
    [InlineData("POST /entrance HTTP/1.1\r\nContent-Length: 9\r\n\r\nhalf")]
    [InlineData("POST /entrance HTTP/1.1\r\nContent-Length: 70000\r\n\r\n")]
    public void An_unfinished_request_is_closed_after_a_timeout(string begun)
    {
        // Port 0 lets the system choose a free port, which is read back from the door. The short
        // patience keeps the test quick.
        using var door = new WebDoor(new World(Options), new DoorKey(""), 0, patience: TimeSpan.FromSeconds(.2));
        using var client = new TcpClient("127.0.0.1", door.Port);
        client.GetStream().Write(Encoding.ASCII.GetBytes(begun));

        // Blocks until the door closes the connection. The value -1 means the stream ended without
        // a single byte of an answer.
        Assert.Equal(-1, client.GetStream().ReadByte());
    }

    [Fact]
    public void A_stuck_server_doesnt_block_shutdown()
    {
        using ManualResetEventSlim stuck = new(), release = new(), written = new();
        var host = LocalHost.Start(Options).RunInBackground();
        // Holds up the server's work until the test sets release. The action given to
        // SendAfterSave can run only after that.
        host.World.Post(() =>
        {
            host.World.SendAfterSave(written.Set);
            stuck.Set();
            release.Wait();
        });

        // Otherwise the server might stop before it gets to this work.
        stuck.Wait();

        host.Dispose();

        // Proves that Dispose returned while the work was still blocked.
        Assert.False(release.IsSet);
        // Once released, the abandoned work must still get as far as its save, or the wait below
        // would never end.
        release.Set();
        written.Wait();
    }

    [Fact]
    public void Keys_tokens_and_device_ids_never_reach_the_log()
    {
        ConcurrentQueue<string> lines = [];
        void Keep(LogLevel level, string text, string stack) => lines.Enqueue(text);
        // Subscribed before the start, so the lines of the startup are checked too. Lines may come
        // from several threads, hence the concurrent queue.
        Log.Written += Keep;
        using var host = LocalHost.Start(Options);
        // The client is disposed before the handler is removed, so lines written up to then are
        // included.
        using (var client = new BareClient(host.EntranceUrl, host.Step)) client.LogIn("secret device");
        Log.Written -= Keep;

        string log = string.Join('\n', lines);
        // Shows that the log was captured at all, as an empty one would pass the next check.
        Assert.Contains("NetClient Connect", log);
        Assert.All(["secret device", "<Modulus>", host.World.Accounts.All[0].Token], secret => Assert.DoesNotContain(secret, log));
    }
}
