namespace Testing;

/// <summary>Heartbeats, reconnects, and other clients on the same server.</summary>
public sealed class ConnectionTests
{
    static string Disconnected => LocalizationMgr.Get("MENU_server_disconnected_desc");

    [Fact]
    public void A_player_waiting_for_a_late_answer_is_told_so_only_once() => Play.AsNewPlayer(game =>
    {
        string notice = LocalizationMgr.Get("MENU_server_silent_desc");
        game.Script.Lateness = 9;

        MessageMgr.Send(new UnifyPlayerInfosReq());
        game.Within(9, () => game.Toast == notice);
        game.Within(10, () => game.Toast != notice);

        for (int second = 0; second < 25; second++)
        {
            game.Seconds(1);
            Assert.NotEqual(notice, game.Toast);
        }
    });

    [Fact]
    public void A_player_who_keeps_waiting_is_told_again_that_the_server_is_silent() => Play.AsNewPlayer(game =>
    {
        string notice = LocalizationMgr.Get("MENU_server_silent_desc");
        game.Script.Lateness = 30;

        MessageMgr.Send(new UnifyPlayerInfosReq());
        game.Within(9, () => game.Toast == notice);
        game.Within(9, () => game.Toast != notice);
        game.Within(9, () => game.Toast == notice);
    });

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(0)]
    public void A_silent_server_is_given_up_fifteen_seconds_after_a_heartbeat_at_any_pace(float pace) => Play.AsNewPlayer(game =>
    {
        game.Script.Drop<HeartBeatAck>(FaultScript.Always);
        Clock.Scale = pace;

        game.Seconds(43);
        Assert.True(Common.GameServer.IsConnected);

        Assert.Equal(Disconnected, game.Box(within: 3));
        Assert.Contains("HeartBeat ack timeout", Assert.Single(Stage.TakeErrors()));
    });

    [Fact]
    public void Constant_tapping_doesnt_keep_server_messages_from_arriving() => Play.AtStage(9, game =>
    {
        game.SkipGuides();
        game.Click("Menu/Hero");
        game.Seconds(1);
        var tab = game.PositionOf("Menu/Hero");

        game.Feature<AssetFeature>().Grant(game.Player, Amount.Gold(5));
        for (int tap = 0; tap < 15; tap++)
        {
            var place = tab + new Vector2(tap % 2 * 30, 0); // Two clicks in one place would be a double click.
            foreach (var phase in new[] { TouchPhase.Began, TouchPhase.Ended })
            {
                Host.Touch(0, place, phase);
                game.Frames(1);
            }
        }

        Assert.Equal(game.Player.Assets.Gold, PlayerAssetsMgr.I.GetVMCount(Cfg.CfgConst.GoldId));
    });

    [Fact]
    public void The_disconnect_notice_can_stay_open_for_long() => Play.AsNewPlayer(game =>
    {
        game.Player.Session!.Close();

        Assert.Equal(Disconnected, game.Box());
        game.Seconds(50);
        game.Click("ButtonGroup/BtnBlueM1");
        Assert.True(game.WantsToRestart);
    });

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void The_server_time_recovers_after_the_device_clock_was_changed(int days) => Play.AsNewPlayer(game =>
    {
        // The device's clock jumps by a day while a heartbeat is in transit.
        long day = days * TimeSpan.MillisecondsPerDay;
        game.Script.Change<HeartBeatAck>(
            answer => (answer.clientTS, answer.serverTS) = (answer.clientTS - day, answer.serverTS - day), times: 2);

        game.Seconds(62);

        Assert.InRange(GameTime.Time - (game.Player.NowMilliseconds - day), -100, 100);
    });

    [Fact]
    public void A_connection_lost_during_a_pause_is_restored_silently_with_all_news() => Play.AsNewPlayer(game =>
    {
        var player = game.Player;

        game.ResumeWithoutConnection(meanwhile: () => game.Feature<AssetFeature>().Grant(player, Amount.Gold(5)));

        Assert.True(Assert.Single(game.Recorder.All<CharacterLoginReq>()).isReconnect);
        Assert.Equal(player.Assets.Gold, PlayerAssetsMgr.I.GetVMCount(Cfg.CfgConst.GoldId));
        Assert.False(game.IsShown("Content/TxtInfo"));
        Assert.True(game.IsPlaying);
        Assert.Equal(1, GameEngine.RedPointManager.getSingletonPtr().ListenerCount);
    });

    [Fact]
    public void After_a_reconnect_the_next_window_still_opens_above_an_open_one() => Play.AtStage(28, game =>
    {
        WndMgr.Show<Dizi.UI.UISpecialLevelChapter>();
        game.ResumeWithoutConnection();
        game.Seconds(1);

        WndMgr.Show<UIHeroChest>();
        game.Click("UIHeroChest(Clone)/Root/BG/ReturnBtn");

        Assert.False(WndMgr.IsUIShow<UIHeroChest>());
    }, life: Life.New);

    [Fact]
    public void A_returning_player_with_an_expired_token_reconnects_to_the_same_character() => Play.AsNewPlayer(game =>
    {
        game.Quit();
        game.Script.Change<AuthAck>(answer => answer.expireTs = 1);
        game.Start();
        game.UntilReady();

        game.ResumeWithoutConnection();

        Assert.Equal([SDK.I.Udid, SDK.I.Udid], game.Recorder.All<AuthReq>().Select(request => request.userName));
        Assert.NotNull(game.Player.Session);
    });

    [Fact]
    public void A_refused_reconnect_ends_in_the_notice() => Play.AsNewPlayer(game =>
    {
        game.Player.Account.IsBanned = true;

        game.ResumeWithoutConnection();

        Assert.Equal(Disconnected, game.Box());
        game.Click("ButtonGroup/BtnBlueM1");
        Assert.True(game.WantsToRestart);
        Assert.Single(Stage.TakeErrors());
    });

    [Fact]
    public void An_unanswered_reconnect_starts_the_login_again() => Play.AsNewPlayer(game =>
    {
        game.Script.Drop<LoginAck>();

        game.ResumeWithoutConnection();
        game.Within(10, () => !game.IsPlaying);
        game.UntilReady();

        Assert.Equal([true, false], game.Recorder.All<CharacterLoginReq>().Select(request => request.isReconnect));
        Assert.False(GameReconnectState.IsReconnecting);
    });

    [Theory]
    [InlineData(899, 0, false)]
    [InlineData(901, 0, true)]
    [InlineData(901, ConnectionWatch.HEART_BEAT_CYCLE + 1, false)]
    public void A_program_suspended_for_too_long_restarts_on_return(
        int still, float alive, bool restarts) => Play.AsNewPlayer(game =>
    {
        Host.Pause(true);
        game.Frames();
        Host.SetDate(Clock.UtcNow.AddSeconds(still));
        game.Seconds(alive);
        Host.Pause(false);
        game.Frames();

        Assert.Equal(restarts, game.WantsToRestart);
    });

    [Theory]
    [InlineData(365)]
    [InlineData(-365)]
    public void Changing_the_device_clock_while_playing_doesnt_change_the_server_time(int days) => Play.AsNewPlayer(game =>
    {
        // Compensates for the change on the server, whose clock shouldn't change.
        game.Server.Shared.Get<ServerClock>().Advance(TimeSpan.FromDays(-days));
        Host.SetDate(Clock.UtcNow.AddDays(days));

        Assert.InRange(GameTime.Time - game.Player.NowMilliseconds, -1000, 1000);
        game.Seconds(1);
        Assert.InRange(GameTime.Time - game.Player.NowMilliseconds, -1000, 1000);
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_login_from_another_device_is_reported_and_not_overridden(bool duringPause) => Play.AsNewPlayer(game =>
    {
        Host.Pause(duringPause);
        using var other = game.ConnectSecondClient(SDK.I.Udid);
        game.Seconds(1);
        Host.Pause(false);

        Assert.Equal(LocalizationMgr.Get("Warning_otherDevice_desc"), game.Box());
        game.Seconds(50);
        Assert.DoesNotContain(game.Recorder.All<CharacterLoginReq>(), request => request.isReconnect);

        game.Click("ButtonGroup/BtnBlueM1");
        Assert.True(game.WantsToRestart);
    });

    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void The_tutorial_doesnt_block_the_notice_that_ends_the_session(bool speaks, bool elsewhere) => Play.AsNewPlayer(game =>
    {
        new Newcomer(game).PlayUntil(UIGuid.HaveWakeGuid, seconds: 120);
        if (speaks)
            PopupManager.I.ShowPanel<UIDialog>(new UIDialogData { content = "Guide_first_hello", DialogRoleID = 1 });
        game.Seconds(2);

        using var other = elsewhere ? game.ConnectSecondClient(SDK.I.Udid) : null;
        if (!elsewhere) game.Player.Session!.Close();
        game.Box();
        game.Seconds(5);

        game.Click("ButtonGroup/BtnBlueM1");
        Assert.True(game.WantsToRestart);
    });

    [Fact]
    public void Two_players_share_a_server() => Play.AsNewPlayer(game =>
    {
        using var other = game.ConnectSecondClient("another device");
        game.Seconds(50);

        var players = game.Server.Accounts.All.Select(account => game.Server.FindPlayer(Assert.Single(account.Characters).PlayerId)!)
            .ToList();
        Assert.Equal(2, players.Count(player => player.Session != null));
        Assert.Equal(players[0].Id, LPlayer.I.PlayerID);
        Assert.False(game.IsShown("Content/TxtInfo"));
    });
}
