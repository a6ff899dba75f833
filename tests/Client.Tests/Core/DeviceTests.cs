using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;
using G4;
using Logger;
using Net.Common;
using Net.Tcp.Client;
using Net.Tcp.Server;
using Skeln.Light;

namespace Client.Tests;

public class DeviceTests
{
    readonly List<string> seen = [];

    [Fact]
    public void Device_ids_are_kept_with_the_latest_first() => Stage.Run(() =>
    {
        var info = new PlatformInfo();
        string own = info.GetUDID();
        info.CreatNewUDID("s");
        string second = info.GetUDID();
        Assert.Equal(own.Replace("@0077", "s@0077"), second);

        Assert.Equal([true, true, false], new[] { "a", "b", "a" }.Select(info.SetUsingAccount));
        info.RemoveDeviceUniqueID("a");

        var nextRun = new PlatformInfo();
        Assert.Equal(["b", second], nextRun.GetDeviceIDs());
        Assert.Equal("b", nextRun.GetUsingAccount());

        nextRun.SetUsingAccount("b");
        nextRun.RemoveDeviceUniqueID(second);
        nextRun.RemoveDeviceUniqueID("b");
        Assert.Equal([second], nextRun.GetDeviceIDs());
        Assert.Equal(second, nextRun.GetUDID());
    });

    [Fact]
    public void Only_a_device_that_has_never_played_takes_over_the_last_known_device_id() => Stage.Run(() =>
    {
        var info = new PlatformInfo();
        string made = info.GetUDID();
        info.RestoreLastDevice([]);
        info.RestoreLastDevice(["friend@0077", made]);
        Assert.Equal(made, info.GetUDID());

        info.RestoreLastDevice(["former@0077", "friend@0077"]);
        Assert.Equal(["former@0077", "former@0077"], new[] { info, new PlatformInfo() }.Select(one => one.GetUDID()));
    });

    [Fact]
    public void A_notification_shows_once_at_its_time_unless_replaced_or_cancelled() => Stage.Run(() =>
    {
        var push = new PushMgr();
        push.Init();
        push.m_MgrImp!.Show = (title, _, icon) => seen.Add($"{title} {icon}");
        void Schedule(int id, string title, int seconds) => push.ScheduleNotification(id, title, "", Clock.UtcNow.AddSeconds(seconds));

        Schedule(1, "switched off", 1);
        push.Open = false;
        Schedule(2, "while off", 1);
        push.Open = true;
        Schedule(3, "replaced", 1);
        Schedule(3, "harvest", 3);
        Schedule(4, "cancelled", 1);
        push.CancelNotification(4);

        Stage.Pass(2);
        Assert.Empty(seen);
        Stage.Pass(2);
        Assert.Equal(["harvest icon_1"], seen);
    });

    [Fact]
    public void A_deep_link_that_breaks_one_listener_still_reaches_the_next() => Stage.Run(() =>
    {
        Action<string> listeners = link => _ = new Uri(link);
        listeners += seen.Add;
        ProcessDeepLinkMgr.OnDeepLinkActivatedBroadcast += listeners;

        ProcessDeepLinkMgr.Init();
        Host.OpenLink("game://shop");
        Stage.Step();
        ProcessDeepLinkMgr.OnDeepLinkActivatedBroadcast -= listeners;

        Assert.Equal(["", "game://shop"], seen);
        Assert.Single(Stage.TakeErrors());
    });

    [Fact]
    public void Log_lines_of_all_threads_reach_the_file_and_a_local_viewer() => Stage.Run(() =>
    {
        Crypto.Rsa.Key(out string keys, out string publicKey);
        string ownKey = TCPServer.DefaultRsaKey;
        TCPServer.DefaultRsaKey = keys;
        LogManager.Initialize(port: 0);
        LogManager.Initialize(port: 0);
        TCPServer.DefaultRsaKey = ownKey;

        var viewer = new Viewer();
        var client = TCPClient.Create(viewer);
        client.Connect("127.0.0.1", LogManager.Port, publicKey, 10_000);
        Stage.Until(() =>
        {
            LogManager.ReadCommands(seen);
            return seen.Count > 0;
        });
        Task.Run(() => Log.Warning("from a worker")).Wait();
        Stage.Until(() => viewer.Lines.Any(line => line.StartsWith("W,") && line.EndsWith(" [Warning]: from a worker\n")));
        client.Close();
        LogManager.Release();

        Assert.Equal(["hello"], seen);
        Assert.Single(File.ReadLines(Directory.GetFiles(LogManager.Folder).Single()), line => line.EndsWith("from a worker"));
    });

    [Fact]
    public void Clearing_the_cache_deletes_logs_and_downloads_but_no_settings() => Stage.Run(() =>
    {
        string[] folders = [LogManager.Folder, PackCache.Folder, Path.Combine(Folders.Data, "saves")];
        foreach (string folder in folders)
            File.WriteAllText(Path.Combine(Directory.CreateDirectory(folder).FullName, "file"), "");
        KeyStore.Set("level", 3);

        CacheController.DoClearCache();

        Assert.Equal([false, false, true], folders.Select(Directory.Exists));
        Assert.Equal(3, KeyStore.GetInt("level"));
    });

    [Fact]
    public void A_self_signed_or_broken_certificate_is_refused()
    {
        using var key = ECDsa.Create();
        using var certificate = new CertificateRequest("CN=cdn.example", key, HashAlgorithmName.SHA256)
            .CreateSelfSigned(DateTimeOffset.UnixEpoch, DateTimeOffset.UnixEpoch.AddYears(200));
        var judge = new BypassCertificate("cdn.example");

        Assert.False(judge.ValidateCertificate(certificate.RawData));
        Assert.False(judge.ValidateCertificate([1, 2, 3]));
    }

    [Fact]
    public void Quality_starts_high_and_is_remembered() => Stage.Run(() =>
    {
        var (width, height) = (Screen.Width, Screen.Height);
        GameQuality.s_Quality = -1;
        var smoke = new SceneObject("smoke");
        smoke.Add<QualityActive>().m_RenderQuality = GameQuality.RenderQuality.HighQuality;
        Stage.Step();
        Assert.Equal(4, GameQuality.Quality);
        Assert.True(smoke.Active);

        GameQuality.SetQuality(2);
        GameQuality.s_Quality = -1;

        Assert.Equal(2, GameQuality.Quality);
        Assert.False(smoke.Active);
        Assert.Equal((720, 720 * height / width, 1), (GameQuality.ScreenWidth, GameQuality.ScreenHeight, Shader.Global.GetFloat("SIMPLE")));
        GameQuality.SetQuality(4);
    });

    [Fact]
    public void Night_lights_turn_on_one_by_one_and_the_last_switch_wins() => Stage.Run(() =>
    {
        var lighting = LightingMgr.GetInstance();
        MeshRenderer[] windows = [.. Enumerable.Range(0, 40).Select(_ => new SceneObject("window").Add<MeshRenderer>())];
        foreach (var window in windows) window.SceneObject.Add<NightMesh>();

        lighting.EnableNight(true);
        Stage.Pass(.5f);
        Assert.InRange(windows.Count(window => window.Enabled), 5, 35);
        lighting.EnableNight(false);
        Stage.Pass(1.1f);

        Assert.DoesNotContain(windows, window => window.Enabled);
    });

    [Fact]
    public void A_lighting_transition_can_start_halfway() => Stage.Run(() =>
    {
        var sun = new SceneObject("sun");
        sun.Add<LightingUpdater>().m_DirectionLight = sun.Add<DirectionalLight>();

        LightingMgr.GetInstance().UpdateLighting(Color.Black, Color.White, 0, Color.Black, Color.White, 1, timeInterval: 2, timeDelta: 1);
        Stage.Pass(.5f);
        Assert.Equal(.75 * .75, Shader.Global.GetColor("_NightColor").R, .02);
        Stage.Pass(.6f);

        Assert.Equal(new Color(.75f, .75f, .75f), Shader.Global.GetColor("_NightColor"));
    });

    [Fact]
    public void Scenes_load_one_at_a_time_and_a_failed_load_blocks_nothing()
    {
        using var content = new TempFolder();
        string folder = Directory.CreateDirectory(Path.Combine(content.Path, "Scenes")).FullName;
        File.WriteAllText(Path.Combine(content.Path, "theme.xml"), "<theme/>");
        foreach (string name in new[] { "A", "B", "C" })
            File.WriteAllText(Path.Combine(folder, $"{name}.xml"), $"<scene><node name=\"In{name}\"/></scene>");

        Stage.Run(() =>
        {
            GameSceneMgr.Init();
            GameSceneMgr.onSceneLoaded += (_, scene, _) =>
            {
                seen.Add(scene);
                if (scene == "A") GameSceneMgr.LoadScene("B", async: false);
            };
            GameSceneMgr.LoadScene("Missing");
            Stage.Until(() => !GameSceneMgr.IsLoading);
            Assert.NotEmpty(Stage.TakeErrors());

            Assert.Equal([true, false], new[] { "A", "C" }.Select(scene => GameSceneMgr.LoadScene(scene)));
            Stage.Until(() => !GameSceneMgr.IsLoading);
            Assert.True(GameSceneMgr.IsSceneLoaded("A") && Scenes.Find("InA") != null);
            GameSceneMgr.LoadScene("C", mode: LoadSceneMode.Single);
            Stage.Until(() => !GameSceneMgr.IsLoading);

            Assert.Equal(["A", "B", "C"], seen);
            Assert.False(GameSceneMgr.IsSceneLoaded("A") || Scenes.Find("InA") != null);
        }, content: content.Path);
    }

    sealed class Viewer : IHandlerMessage
    {
        IConnection? connection;

        public ConcurrentQueue<string> Lines { get; } = [];

        public void HandleInitialize(IConnection conn) => connection = conn;
        public void HandleConnected(bool success) => connection?.Send("hello"u8);
        public void Handle(byte[] message) => Lines.Enqueue(Encoding.UTF8.GetString(message));
        public void HandleDisconnected() { }
        public void HandleClose() { }
    }
}
