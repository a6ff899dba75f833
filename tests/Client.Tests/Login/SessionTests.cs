using static Logic.LSetting.NotifiSettingType;

namespace Client.Tests;

public sealed class SessionTests
{
    public SessionTests() => PType.RegisterAll();

    [Theory]
    [InlineData(new[] { 300, 100 }, 150)]
    [InlineData(new[] { 300, 100, 200 }, 100)]
    [InlineData(new[] { 20, 20, 20, 200 }, 10)]
    [InlineData(new[] { 40, 20, 20, 20, 20, 20, 20, 20, 20, 20, 20 }, 10)]
    [InlineData(new[] { -86_400_000, 86_400_000, 20 }, 10)]
    public void The_server_time_is_corrected_by_half_the_usual_round_trip(int[] roundTrips, int delay) => Stage.Run(() =>
    {
        GameTime.Init();
        long now = GameTime.Time;

        foreach (int roundTrip in roundTrips)
            MessageMgr.Notify(typeof(HeartBeatAck), new HeartBeatAck { clientTS = now - roundTrip, serverTS = now + 5000 });

        Assert.Equal(now + 5000 + delay, GameTime.Time);
    });

    [Theory]
    [InlineData("All Off", 1, true)]
    [InlineData("Off 1", 1, false)]
    [InlineData("5 All", 1, false)]
    [InlineData("3 10-12", 12, true)]
    [InlineData("3 10-12", 13, false)]
    [InlineData("12-10", 11, false)]
    [InlineData("007", 7, false)]
    [InlineData("1-07", 7, true)]
    [InlineData("7- x-9", 7, false)]
    public void A_feature_switch_is_on_for_the_servers_it_lists(string status, int server, bool open) => Stage.Run(() =>
    {
        TableSet.Current = TestTables.Of(new CR8Switch { Id = 1, Status = [.. status.Split(' ')] });
        LoginMgr.I.loginData.serverid = server;

        Assert.Equal(open, LSwitchMgr.I.IsFunctionOpen(1));
        Assert.False(LSwitchMgr.I.IsFunctionOpen(2));
    });

    [Theory]
    [InlineData("1.2.3", "1.2.4", true)]
    [InlineData("1.10", "1.9", false)]
    [InlineData("1.2", "1.2.5", false)]
    [InlineData("1.x.3", "1.0.4", true)]
    [InlineData("", "9.0", false)]
    [InlineData("0.9", "", true)]
    public void An_older_client_must_update(string local, string required, bool tooOld) =>
        Stage.Run(() => Assert.Equal(tooOld, VerForceUpdateUtils.CheckVersionUpdate(local, required, isShowPanel: false)));

    [Fact]
    public void Each_player_has_settings_of_their_own() => Stage.Run(() =>
    {
        var first = Settings(player: 1);
        first.SetSetting(MusicVolume, .25f);
        first.SaveNowSetting();

        Assert.Equal(1, Settings(player: 2).GetSettingValue(MusicVolume));
        Assert.Equal(.25f, Settings(player: 1).GetSettingValue(MusicVolume));
    });

    [Theory]
    [InlineData("")]
    [InlineData("[1]")]
    [InlineData("""{"setting":null}""")]
    [InlineData("""{"setting":{"Colour":1}}""")]
    public void Unreadable_settings_fall_back_to_the_defaults(string content) => Stage.Run(() =>
    {
        SafeFile.Write(Settings(player: 1).GetSettingSavePath("Setting"), content);

        Assert.Equal([3, 1, 0], new[] { GraphicsQuality, SFXVolume, Overview }.Select(Settings(player: 1).GetSettingValue));
    });

    [Fact]
    public void The_idle_guide_picks_rows_by_priority_within_their_daily_limit() => Stage.Run(() =>
    {
        // Rows of an unknown type always apply, rows of type 8 never.
        TableSet.Current = TestTables.Of(
            new CAiGuide { Id = 1, Priority = 3, TriggerType = 2, Range = [0, 0], MaxTimes = 2 },
            new CAiGuide { Id = 2, Priority = 2, TriggerType = 2, Range = [5, 0], MaxTimes = 9 },
            new CAiGuide { Id = 3, Priority = 1, TriggerType = 8, Range = [0, 0], MaxTimes = 9 });
        Assert.Equal([true, true, false], [AIGuidManage.I.DoAIGuid(), new AIGuidManage().DoAIGuid(), new AIGuidManage().DoAIGuid()]);

        Host.SetDate(Clock.UtcNow.AddDays(1));

        Assert.True(AIGuidManage.I.DoAIGuid());
    });

    [Fact]
    public void A_released_effect_rig_is_reused_at_its_original_size() => Stage.Run(() =>
    {
        var pool = UI3DEffectMgr.I;
        pool.Init();
        var first = pool.GetUI3DEffect(64, 64);
        Assert.NotSame(first, pool.GetUI3DEffect(64, 64));

        pool.ReleaseUI3DEffect(first);

        Assert.Same(first, pool.GetUI3DEffect(256, 256));
        Assert.Equal(64, first.GetRenderTexture().Width);
        pool.DeInit();
    });

    [Fact]
    public void Coordinates_are_truncated_not_rounded()
    {
        var coord = Formula.WorldToServerPosition(new(12.3456f, 7, -.0005f));

        Assert.Equal((12345, 0), (coord.X, coord.Z));
        Assert.Equal((10, 0, -3), Formula.WorldToSharePosition(new(10.9f, .5f, -3.7f)));
    }

    static LSetting Settings(long player)
    {
        LPlayer.I.PlayerID = player;
        return new LSetting().Init();
    }
}
