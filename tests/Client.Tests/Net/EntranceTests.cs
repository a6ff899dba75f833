/*
 * Checks how the client fetches its table of addresses and settings, and what it does with
 * missing, invalid or insecure replies. EntranceFixture starts a local server, points the build
 * settings at it and lets a test script the reply for a path; Finish runs frames until an attempt
 * is over. Entrance keeps its table statically, so tests read the outcome from there and not from
 * the task.
 */
using LocalServer;

namespace Client.Tests;

/// <summary>A local server to which the client's build settings point for the duration of a test.</summary>
sealed class EntranceFixture : IDisposable
{
    readonly TempFolder data = new();

    public EntranceFixture()
    {
        // The server has to run first, as its address goes into the build settings below.
        Server = LocalHost.Start(new ServerOptions(data.Path, TestTables.Of()) { Record = true }).RunInBackground();
        AppInfo.appInfo = new AppInfos();
        BuildSettings.Set("entrance", Server.EntranceUrl);
    }

    public LocalHost Server { get; }

    /// <summary>
    /// Returns the task without awaiting it, so a cancelled attempt can be inspected and doesn't
    /// throw.
    /// </summary>
    public static Task Finish(Task attempt)
    {
        Stage.Until(() => attempt.IsCompleted);
        return attempt;
    }

    /// <summary>
    /// A scripted reply serves one request: in the first test the second request to the same path
    /// gets the server's own answer.
    /// </summary>
    public void Answer(string path, string body, int status = 200) => Server.World.Script.ReplaceWeb(path, new WebAnswer(status, body));

    public void Dispose()
    {
        // Build settings outlive the fixture, so they are emptied; the data folder goes last,
        // after the server that was started on it.
        BuildSettings.Set("entrance", "");
        BuildSettings.Set("eve_url", "");
        Server.Dispose();
        data.Dispose();
    }
}

public class EntranceTests
{
    [Fact]
    public void Each_reply_replaces_the_table_and_is_announced_once_without_its_key_in_the_log() => Stage.Run(() =>
    {
        using var entrance = new EntranceFixture();
        int announced = 0;
        void Count(Dictionary<string, string> table) => announced++;
        Entrance.OnEntrance += Count;
        entrance.Answer("/entrance", """{ "gate_addr": "old:1", "error_code": 5, "error_msg": null }""");

        EntranceFixture.Finish(Entrance.EntranceReq());
        // Values are kept as text: the number 5 becomes "5" and null becomes an empty string.
        Assert.Equal(
            ("old:1", "5", ""), (Entrance.GatewayAddress, Entrance.GetEntranceInfo("error_code"), Entrance.GetEntranceInfo("error_msg")));
        EntranceFixture.Finish(Entrance.EntranceReq());
        Entrance.OnEntrance -= Count;

        // The second reply has no error_code, and null shows that the table was replaced and not
        // merged.
        Assert.Equal((entrance.Server.World.Addresses.Gate, null), (Entrance.GatewayAddress, Entrance.GetEntranceInfo("error_code")));
        Assert.Equal(2, announced);
        Assert.False(Entrance.NeedDoEntranceReq);
        // Modulus is an element name in .NET's XML form of an RSA key, so its absence shows that
        // the key wasn't logged.
        Assert.DoesNotContain(Stage.Logged, line => line.Text.Contains("Modulus"));
    });

    /// <summary>
    /// An empty body or a 503 counts as no answer: the request stays due and the attempt lasts at
    /// least a second. A body that arrives but isn't a JSON object cancels the attempt.
    /// </summary>
    [Theory]
    [InlineData(200, "", true)]
    [InlineData(503, "{}", true)]
    [InlineData(200, "[1]", false)]
    [InlineData(200, "text", false)]
    public void A_missing_answer_is_retried_and_an_invalid_one_cancels(int status, string body, bool tryAgain) => Stage.Run(() =>
    {
        using var entrance = new EntranceFixture();
        entrance.Answer("/entrance", body, status);
        float start = Clock.RealTime;

        var attempt = EntranceFixture.Finish(Entrance.EntranceReq());

        Assert.Equal((tryAgain, !tryAgain), (Entrance.NeedDoEntranceReq, attempt.IsCanceled));
        Assert.True(!tryAgain || Clock.RealTime - start >= 1);
        Assert.NotEmpty(Stage.TakeErrors());
        Assert.Contains($" {status} ", BILogInfo.FTEEntranceAck);
    });

    [Fact]
    public void Neither_entrance_nor_cdn_may_use_plain_http_to_another_machine() => Stage.Run(() =>
    {
        using var entrance = new EntranceFixture();
        entrance.Answer("/entrance", """{ "cdn_url": "http://cdn.example/files" }""");
        EntranceFixture.Finish(Entrance.EntranceReq());
        // The first request was allowed and lost only its cdn_url. Now the entrance address itself
        // is refused, which gives the second of the two HTTPS errors.
        BuildSettings.Set("entrance", "http://game.example/entrance");

        EntranceFixture.Finish(Entrance.EntranceReq());

        Assert.Equal("", Entrance.GetEntranceInfo(EntranceKey.CDNUrl));
        Assert.True(Entrance.NeedDoEntranceReq);
        Assert.Equal(2, Stage.TakeErrors().Count(error => error.Contains("HTTPS")));
    });

    /// <summary>
    /// Only the real host counts. 127.0.0.1.example merely begins like the local address, and in
    /// the case with @ the part before it is user information, so the host is game.example.
    /// </summary>
    [Theory]
    [InlineData("https://game.example/entrance", true)]
    [InlineData("http://127.0.0.1:80/entrance", true)]
    [InlineData("http://localhost/", true)]
    [InlineData("http://127.0.0.1.example/", false)]
    [InlineData("http://127.0.0.1@game.example/", false)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("", false)]
    public void An_address_is_secure_over_https_or_on_this_machine(string url, bool secure) =>
        Assert.Equal(secure, NetUtils.IsSecureAddress(url));

    [Fact]
    public void Discovery_tries_the_production_name_services_in_turn_and_keeps_the_result() => Stage.Run(() =>
    {
        using var entrance = new EntranceFixture();
        string url = entrance.Server.Url;
        BuildSettings.Set("eve_url", url + "/config");
        entrance.Answer("/entrance", "");
        // Entry a is beta and must be passed over although its service answers. Of the gold ones,
        // /down has no scripted reply, so the search goes on to /up. The ports 2 and 1 show in the
        // result which service was used.
        entrance.Answer("/config", $$"""
            {
                "a": { "env": "beta", "servers": { "name": "{{url}}/beta" } },
                "b": { "env": "gold", "servers": { "name": "{{url}}/down" } },
                "c": { "env": "gold", "servers": { "name": "{{url}}/up" } }
            }

            """);
        entrance.Answer("/beta/locate", """{ "schema": "https", "host": "127.0.0.1", "https_port": 2, "path": "" }""");
        entrance.Answer("/up/locate", """{ "schema": "https", "host": "127.0.0.1", "https_port": 1, "path": "v2" }""");

        EntranceFixture.Finish(Entrance.EveEntranceReq());

        // No server listens at that address.
        Assert.Equal("https://127.0.0.1:1/v2/client/config", Entrance.EntranceEveUrl);
        // The address found is kept, but the request to it fails, so an entrance request remains
        // due.
        Assert.True(Entrance.NeedDoEntranceReq);
        Stage.TakeErrors();
    });

    /// <summary>
    /// Number 4 falls back to gold.
    /// </summary>
    [Theory]
    [InlineData(0, "gold")]
    [InlineData(1, "beta")]
    [InlineData(2, "dev")]
    [InlineData(4, "gold")]
    public void The_environment_selects_the_settings(int number, string environment) => Stage.Run(() =>
    {
        var info = new AppInfos { otaEnvType = number };

        Assert.Equal((environment, 10), (info.env, info.clientKey.Length));
        // Default settings carry the gold key, so a match is expected there and a different key
        // for beta and dev.
        Assert.Equal(environment == "gold", info.clientKey == new AppInfos().clientKey);
    });
}
