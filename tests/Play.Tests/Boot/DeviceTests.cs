using System.Globalization;

namespace Testing;

public sealed class DeviceTests
{
    [Fact]
    public void A_web_file_is_downloaded_once_per_version_and_again_if_it_was_deleted() => Play.BeforeStart(game =>
    {
        string url = game.Server.Addresses.Web + "/news";
        Assert.Equal("first", Load("1", served: "first"));

        game.Quit();
        Assert.Equal("first", Load("1", served: null));
        Assert.Equal("second", Load("2", served: "second"));

        game.Quit();
        File.Delete(WebAssetsCaching.GetAssetPath(url));
        Assert.Null(Load("2", served: null));
        Assert.Contains("Failed to download", Assert.Single(Stage.TakeErrors()));
        Assert.Equal("third", Load("2", served: "third"));

        string? kept = null;
        game.Until(() =>
        {
            if (kept == null) WebAssetsCaching.LoadText(url, text => kept = text);
            return kept == "third";
        });

        string? Load(string version, string? served)
        {
            List<string?> answers = [];
            game.Script.Clear();
            game.Script.ReplaceWeb("/news", served == null ? new WebAnswer(503) : new WebAnswer(200, served));
            ResourceMgr.LoadWebText(url, version, answers.Add);
            ResourceMgr.LoadWebText(url, version, answers.Add);
            game.Until(() => answers.Count == 2);
            return Assert.Single(answers.Distinct());
        }
    });

    [Fact]
    public void A_position_is_saved_per_character_regardless_of_the_number_format() => Stage.Run(() =>
    {
        var culture = CultureInfo.CurrentCulture;
        CultureInfo.CurrentCulture = new CultureInfo("") { NumberFormat = { NumberDecimalSeparator = "," } };
        GamePlayerPrefs.SetByRole("Spot", new Vector3(1.5f, 2, 3));
        CultureInfo.CurrentCulture = culture;

        Assert.Equal("1.5,2,3", KeyStore.GetString("0_0_Spot"));
        Assert.True(GamePlayerPrefs.TryGetVector3ByRole("Spot", out var spot) && spot == new Vector3(1.5f, 2, 3));
        Assert.False(GamePlayerPrefs.TryGetVector3ByRole("Other", out _));
        Assert.True(GamePlayerPrefs.GetBoolByRole("Other", defaultValue: true));
    });

    [Fact]
    public void The_line_log_starts_a_new_file_after_ten_thousand_lines() => Stage.Run(() =>
    {
        LogFileManager.Path = Path.Combine(Folders.Data, "log");
        LogFileManager.StartNewFile();
        for (int line = 1; line <= 10_001; line++) LogFileManager.LogFile(line, .5);
        LogFileManager.CloseFile();

        Assert.Equal(
            ["10000,0.5,", "10001,0.5,"], Directory.GetFiles(LogFileManager.Path).Order().Select(file => File.ReadLines(file).Last()));
    });

    [Fact]
    public void In_development_the_boot_waits_until_an_account_is_chosen() => Play.BeforeStart(game =>
    {
        game.Start();
        AppInfo.OtaEntranceType = EnvironmentType.Dev;
        game.Type("BG/Input", "abc");
        game.Click("Input/BtnOK");
        game.Click("Input/BtnOK");
        game.Picture("account-picker");
        Assert.Equal(2, game.All("Viewport/BtnDel").Length);
        Assert.False(Main.Inited);

        game.Click("Root/BtnClose");
        game.Within(5, () => Main.Inited);
        Assert.EndsWith("abc@0077", PlatformInfo.I.GetUDID());
        Assert.DoesNotContain(Stage.Logged, line => line.Text.Contains(Plorn.Foundation.GetUDID()));
    }, window: true);

    [Fact]
    public void The_frame_rate_is_summed_up_by_its_quartiles()
    {
        var samples = new Samples(capacity: 4);
        foreach (int rate in (int[])[99, 40, 10, 30, 20]) samples.Add(rate);

        Assert.Equal([10, 10, 20, 30, 40, 40], new[] { samples.Min, samples.At(.05), samples.At(.25), samples.At(.5), samples.At(.75),
        samples.Max });
        Assert.Equal((0, 70, 12.91), (samples.LowerExtreme, samples.UpperExtreme, Math.Round(samples.Deviation, 2)));
    }

    [Fact]
    public void The_developers_monitor_shows_the_frame_rate_and_logs_checkpoints() => Stage.Run(() =>
    {
        Stage.FrameTime = 1 / 30f;
        FPS.CheckGameCaton("unheard");
        Q5R8Config.I.OpenFPSLog = true;
        var monitor = Content.Load<SceneObject>("Boot/FrameRate")!.Clone().Get<FPS>();
        Stage.Pass(1.1f);
        FPS.CheckGameCaton("heard");

        Assert.StartsWith("fps: 30  30.0", monitor.RateLabel.Value);
        Assert.Contains("FPS = 30\n(1)heard", File.ReadAllText(Directory.GetFiles(LogFileManager.Path).Single()));
    });

    [Theory]
    [InlineData(0, "")]
    [InlineData(99.5, "paid1")]
    [InlineData(100, "paid2")]
    [InlineData(50_000, "paid6")]
    public void The_support_desk_is_told_the_spending_tier_of_a_player(double total, string tag) =>
        Assert.Equal(tag, AIhelpService.GetVipLevelTagString(total));
}
