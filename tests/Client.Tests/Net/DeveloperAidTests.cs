/*
 * Covers the aids for developers and the small network helpers beside them: launch links, the
 * overlay, chat notifications, web requests, byte conversion and pooled streams. Tests that need a
 * peer start a real HTTP listener on this machine and wait with Stage.Until for the asynchronous
 * side to finish. Settings such as the log filter and the chosen environment are static, so the
 * link test sets them before it starts.
 */
using System.Net;
using System.Net.Sockets;
using System.Text.Json.Nodes;

namespace Client.Tests;

public class DeveloperAidTests
{
    /// <summary>
    /// With log=none logging is off and the filter ends at Error. Of two env values the last one
    /// wins. An empty link changes nothing, so the filter keeps the Warning set below.
    /// </summary>
    [Theory]
    [InlineData("game://open?env=beta&log=none", EnvironmentType.Beta, LogLevel.Error, false)]
    [InlineData("game://open?env=gold&env=dev", EnvironmentType.Dev, LogLevel.Log, true)]
    [InlineData("", EnvironmentType.None, LogLevel.Warning, true)]
    public void A_launch_link_chooses_environment_and_logging(string link, EnvironmentType environment, LogLevel level, bool logs) =>
        Stage.Run(() =>
    {
        AppInfo.appInfo = new AppInfos();
        Log.Filter = LogLevel.Warning;
        DevelopTools.InitEnv();

        ProcessDeepLinkMgr.OnDeepLinkActivated(link);
        var chosen = AppInfo.OtaEntranceType;
        // Reset before the assertions, so that a failing one can't leave the environment set for
        // other tests.
        AppInfo.OtaEntranceType = EnvironmentType.None;

        Assert.Equal(environment, chosen);
        Assert.Equal(level, Log.Filter);
        Assert.Equal(logs, Log.Enabled);
    });

    [Fact]
    public void The_overlay_counts_frames_and_its_switches_work() => Stage.Run(() =>
    {
        var game = new GameDriver();
        var overlay = new SceneObject("Dev").Add<DevelopTools>().SceneObject;
        Text[] Lines() => overlay.AllBelow<Text>();
        // Captions carry changing values, so a line is found by its beginning, and Single fails if
        // two lines share it. Lines are read anew on each press because pressing changes them.
        void Press(string caption) => game.Click(Lines().Single(line => line.Value.StartsWith(caption)).SceneObject.Name);
        int presses = 0;
        DevelopTools.AddButtonItem(new DTButtonItem { Description = "Presses", valueFunc = () => presses, Callback = _ => presses++ });
        game.Seconds(2.5f);
        float fps = 1 / Stage.FrameTime;
        // While closed, the overlay shows only the frame rate.
        Assert.Equal(($"Fps: {fps:F1}", DevelopTools.FpsColor(fps)), (Assert.Single(Lines()).Value, Lines()[0].Color));

        var shadows = new SceneObject("Directional Light").Add<CustomSelfShadow>();
        // Pressing the frame rate opens the list, and pressing an entry with choices offers them
        // as lines of their own. The order of presses matters, as each caption exists only after
        // the one before.
        Press("Fps");
        Press("Presses: 0");
        Press("LightShadows: Hard");
        Press("None");
        Assert.False(shadows.Enabled);
        Press("Localization:enable");
        Press("disable");
        // Switching localization off makes the texts show their keys.
        Assert.True(LocalizationMgr.ShowLCKey);
        Press("enable");
        Press("Env: Beta");
        Press("Gold");
        Assert.False(LocalizationMgr.ShowLCKey);
        Assert.Equal((int)EnvironmentType.Gold, KeyStore.GetInt(Entrance.EnvironmentPrefKey));
        Assert.Contains(Lines(), line => line.Value == "Presses: 1");

        Press("Fps");
        Assert.Single(Lines());
    });

    [Theory]
    [InlineData("link", "text")]
    [InlineData("text", "content")]
    [InlineData("markdown", "text")]
    public void A_notification_is_valid_json_for_any_text(string kind, string member) => Stage.Run(() =>
    {
        // Quotes, a line break and non-ASCII characters would break JSON pasted together without
        // escaping.
        const string Awkward = "a \"quote\",\na line 打包";
        // Port 0 lets the system pick a free port. HttpListener needs the number in its prefix, so
        // the probe finds one and gives it up again.
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        string url = $"http://{probe.LocalEndpoint}/";
        probe.Stop();
        using var robot = new HttpListener { Prefixes = { url } };
        robot.Start();
        DingDingNotifier.Initialize(url, "picture");

        if (kind == "link") DingDingNotifier.Notify(Awkward, "target");
        if (kind == "text") DingDingNotifier.Notify(Awkward);
        if (kind == "markdown") DingDingNotifier.NotifyMarkDown("title", Awkward);

        var arrival = robot.GetContextAsync();
        Stage.Until(() => arrival.IsCompleted);
        var body = JsonNode.Parse(arrival.Result.Request.InputStream)!;
        Assert.Equal(kind, $"{body["msgtype"]}");
        Assert.Equal(Awkward, $"{body[kind]![member]}");
        Assert.Equal("application/json", arrival.Result.Request.ContentType);
    });

    [Fact]
    public void A_web_request_calls_back_with_body_and_error() => Stage.Run(() =>
    {
        using var entrance = new EntranceFixture();
        entrance.Answer("/good", "hello");
        Dictionary<string, bool> failedByBody = [];

        NetHttp.Get(entrance.Server.Url + "/good", (text, error) => failedByBody[text] = error != "");
        // Nothing answers this path. The callback must still come, with an empty body and an
        // error, or the wait below wouldn't end.
        NetHttp.Post(entrance.Server.Url + "/missing", new() { ["a"] = "b" }, (text, error) => failedByBody[text] = error != "");
        Stage.Until(() => failedByBody.Count == 2);

        Assert.False(failedByBody["hello"]);
        Assert.True(failedByBody[""]);
    });

    [Theory]
    [InlineData(16, "[0A, FF]")]
    [InlineData(10, "[10, 255]")]
    [InlineData(2, "[00001010, 11111111]")]
    public void Bytes_convert_to_text_and_back(int numberBase, string text)
    {
        Assert.Equal(text, NetUtils.ByteArray2String([0x0A, 0xFF], numberBase));
        // The added comma leaves an empty last element, which is read as a 0 byte.
        Assert.Equal([0x0A, 0xFF, 0], NetUtils.String2ByteArray(text.Trim('[', ']') + ",", numberBase));
    }

    [Fact]
    public void A_pooled_stream_outlives_its_writer_and_is_reused_once_and_empty() => Stage.Run(() =>
    {
        var stream = MemoryStreamPool.Get();
        // Disposing a BinaryWriter closes its stream by default; a pooled stream has to stay
        // usable, with the four bytes of the int in it.
        using (var writer = new BinaryWriter(stream)) writer.Write(7);
        Assert.Equal(4, stream.Length);

        MemoryStreamPool.Release(stream);
        // A second release must not put the stream in the pool twice, or the last Get would hand
        // the same one to two users.
        MemoryStreamPool.Release(stream);

        Assert.Same(stream, MemoryStreamPool.Get());
        Assert.Equal(0, stream.Length);
        Assert.Equal(0, stream.Position);
        Assert.NotSame(stream, MemoryStreamPool.Get());
    });
}
