using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Testing;

public sealed class BootTests
{
    [Fact]
    public void The_loading_screen_is_there_from_the_first_frame() => Play.BeforeStart(game =>
    {
        game.Start();
        game.Frames();
        Assert.StartsWith($"VERSION:{App.Version}.1", game.Text("LogoLoading/Version"));

        game.Within(5, () => Main.Inited);
        LogoLoading.LoadingTipsActive(true);
        game.Picture("loading");
        Assert.NotEqual("", game.Text("LogoLoading/Tip"));
    }, window: true);

    [Fact]
    public void After_a_restart_the_managers_are_new_and_the_device_data_is_kept() => Play.AsNewPlayer(game =>
    {
        var platform = Public.PlatformInfo.I;
        string device = platform.GetUDID();
        BILog.IsDebug = true;

        game.Restart();

        Assert.NotSame(platform, Public.PlatformInfo.I);
        Assert.False(BILog.IsDebug);
        Assert.Equal(device, Public.PlatformInfo.I.GetUDID());
    });

    [Fact]
    public void A_module_that_fails_is_named_and_the_player_can_restart() => Play.BeforeStart(game =>
    {
        Main.Modules[4].Init = () => throw new IOException("No room.");
        game.Start();
        game.Within(5, () => game.IsShown("Message/Board"));
        game.Seconds(1);
        game.Picture("loading-failure");

        Assert.Contains($"\"{Main.Modules[4].Name}\" failed to start: No room.", Assert.Single(Stage.TakeErrors()));
        Assert.Equal("i", game.Text("Disconnected/Code"));
        Assert.False(Main.Inited);

        game.Click("Board/Confirm");
        Assert.True(game.WantsToRestart);
    }, window: true);

    [Theory]
    [InlineData(503, "", 3, "w")]
    [InlineData(200, "[]", 1, "c")]
    public void Without_an_entrance_the_player_can_leave(int status, string reply, int tries, string code) => Play.BeforeStart(game =>
    {
        game.Script.ReplaceWeb("/entrance", new WebAnswer(status, reply), tries);
        game.Start();
        game.Within(15, () => game.IsShown("Message/Board"));

        Assert.Equal(code, game.Text("Disconnected/Code"));
        Assert.Equal(tries + 1, Stage.TakeErrors().Length);

        game.Click("Board/Cancel");
        Assert.True(game.WantsToQuit && !game.WantsToRestart);
    });

    [Fact]
    public void If_a_wrong_system_date_prevents_the_connection_the_player_is_told() => Play.BeforeStart(game =>
    {
        using var key = RSA.Create(2048);
        var request = new CertificateRequest("CN=localhost", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
        using var certificate = request.CreateSelfSigned(DateTimeOffset.Now.AddDays(1), DateTimeOffset.Now.AddDays(9));
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        _ = AcceptClients();

        game.Start();
        BuildSettings.Set("entrance", $"https://localhost:{((IPEndPoint)server.LocalEndpoint).Port}/entrance");
        game.Within(15, () => game.IsShown("Message/Board"));

        Assert.Contains(game.Words, words => words.Contains($"Your computer's date is {Clock.UtcNow.ToLocalTime():yyyy/M/d}"));
        Stage.TakeErrors();

        async Task AcceptClients()
        {
            while (true)
            {
                SslStream guest = new(new NetworkStream(await server.AcceptSocketAsync(), ownsSocket: true));
                _ = guest.AuthenticateAsServerAsync(certificate);
            }
        }
    });

    [Fact]
    public void The_third_attempt_to_reach_the_entrance_can_still_succeed() => Play.BeforeStart(game =>
    {
        game.Script.ReplaceWeb("/entrance", new WebAnswer(503), times: 2);
        game.Start();
        game.Within(5, () => game.IsShown("Disconnected"));
        Assert.Equal("0", game.Text("Disconnected/Code"));

        game.UntilReady();
        Assert.False(game.IsShown("Disconnected"));
        Assert.Equal(2, Stage.TakeErrors().Length);
    });

    [Theory]
    [InlineData(-1, "Closed for now")]
    [InlineData(5004, "Time for an update")]
    public void A_refusal_of_the_entrance_is_shown_and_no_login_begins(int code, string words) => Play.BeforeStart(game =>
    {
        game.Entrance["error_code"] = code;
        game.Entrance["error_msg"] = "Closed for now";
        game.Entrance["mt_reason"] = "Time for an update";
        game.Start();
        game.Within(5, () => game.IsShown("Content/TxtInfo"));
        game.Seconds(1);
        game.Picture($"loading-refusal{code}");

        Assert.Equal(words, game.Text("Content/TxtInfo"));
        Assert.Empty(game.Recorder.Names);
    }, window: true);

    [Fact]
    public void The_bar_creeps_to_ninety_and_never_back() => Stage.Run(() =>
    {
        Stage.FrameTime = 1 / 30f; // The bar gains one point per frame.
        var screen = Content.Load<SceneObject>("Boot/LogoLoading")!.Clone();
        LogoLoading.ShowLoading(0);
        Stage.Step(60);
        LogoLoading.Progress = 40;
        LogoLoading.ShowLoading(50, resetFakeProgress: false);
        Assert.Equal(60, LogoLoading.Progress);

        Stage.Step(60);
        Assert.Equal("90%", screen.Get<Text>("Bar/Text").Value);
    });

    [Fact]
    public void A_loading_screen_that_takes_too_long_offers_support_at_every_login() => Stage.Run(() =>
    {
        AIhelpService.Instance.Initialize("key", "help.example", "app");
        var screen = Content.Load<SceneObject>("Boot/LogoLoading")!.Clone();
        var offer = screen.Child("Service");
        for (int login = 0; login < 2; login++)
        {
            LogoLoading.ShowLoading(0);
            Stage.Pass(44);
            Assert.False(offer.Active);

            Stage.Pass(2);
            Assert.True(offer.Active);

            LogoLoadFail.isStopIEnum = true;
            Assert.False(offer.Active);
            LogoLoading.HideLoading();
        }
    });

    [Fact]
    public void A_name_service_that_fails_at_first_only_delays_the_sign_in() => Play.BeforeStart(game =>
    {
        game.Script.ReplaceWeb("/batchlocate", new WebAnswer(503), times: 2);

        game.Start();
        game.UntilReady();

        Assert.False(game.IsShown("Content/TxtInfo"));
    });

    [Fact]
    public void An_uncreatable_data_folder_ends_the_program_with_one_line() => Play.BeforeStart(game =>
    {
        GameFileUtil.WriteFile("file", "");
        using var child = new ChildGame(game, GameFileUtil.GetWritePath("file/data"), shell: "");
        game.Until(() => child.HasEnded);

        Assert.StartsWith("The game can't save its data in", Assert.Single(child.Output.Trim().Split('\n')));
    });

    [Fact]
    public void A_second_program_on_the_same_data_folder_says_so() => Play.BeforeStart(game =>
    {
        string folder = Directory.CreateDirectory(GameFileUtil.GetWritePath("played")).FullName;
        using var first = SafeFile.TryLock(Path.Combine(folder, "playing.lock"));
        using var child = new ChildGame(game, folder, shell: "");

        game.Until(() => child.HasEnded);

        Assert.StartsWith("The game is already running", Assert.Single(child.Output.Trim().Split('\n')));
    });
}
