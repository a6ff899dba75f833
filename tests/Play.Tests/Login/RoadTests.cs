namespace Testing;

/// <summary>The steps of a login, and the windows in which it can stop.</summary>
public sealed class RoadTests
{
    [Fact]
    public void A_new_player_gets_a_character_and_all_its_tokens() => Play.AsNewPlayer(game =>
    {
        Assert.Equal(game.Player.Id, LPlayer.I.PlayerID);
        Assert.StartsWith("player_", game.Player.Head.name);
        Assert.NotEmpty(Plorn.V3SDKManager.Instance.GateWayResultInfo.character_jwt_token);
        Assert.True(LoginMgr.I.IsAccountBinding(LoginAuthType.Anonymous));
        Assert.False(game.IsShown("LogoLoading/Bar"));
    });

    [Fact]
    public void A_returning_player_gets_the_same_character() => Play.AsNewPlayer(game =>
    {
        long playerId = LPlayer.I.PlayerID;

        game.Restart(secondsAway: 60);

        Assert.Equal(playerId, Assert.Single(game.Recorder.All<CharacterLoginReq>()).playerID);
        Assert.Empty(game.Recorder.All<CharacterCreateReq>());
    });

    [Fact]
    public void Without_the_service_platform_the_device_still_enters_its_own_account() => Play.AsNewPlayer(game =>
    {
        long playerId = LPlayer.I.PlayerID;
        game.Quit();
        foreach (string path in (string[])["/plorn/Auth/authorize", "/plorn/Auth/authorize/anonymous"])
            game.Script.ReplaceWeb(path, new WebAnswer(503, ""), FaultScript.Always);

        game.Start();
        game.UntilReady();

        Assert.Equal(playerId, LPlayer.I.PlayerID);
        Assert.Contains(Stage.TakeErrors(), error => error.Contains("[GSSDK] Failed to login"));
    });

    [Fact]
    public void The_servers_feature_switch_is_applied_at_every_login() => Play.AsNewPlayer(game =>
    {
        game.Quit();
        game.Script.Change<FunctionSwitchAck>(answer => answer.mergeAD = 2);

        game.Start();
        game.UntilReady();

        Assert.Equal(2, LSwitchMgr.I.MerageADSwitch);
    });

    [Fact]
    public void Two_restarts_in_one_frame_make_one_login() => Play.AsNewPlayer(game =>
    {
        game.Recorder.Clear();

        Main.ReStart();
        Main.ReStart();
        game.UntilReady();
        game.Seconds(20);

        Assert.Single(game.Recorder.All<AuthReq>());
        Assert.Single(game.Recorder.All<CharacterLoginReq>());
    });

    [Fact]
    public void A_character_on_a_second_server_has_nothing_of_the_first_and_is_entered_next_time() => Play.BeforeStart(game =>
    {
        game.AddServer(2, PlayerNumsState.PlayerNumsCrowd);
        game.AddServer(3, PlayerNumsState.PlayerNumsFull);
        game.Start();
        game.UntilReady();
        var (first, startGold) = (game.Player.Id, game.Player.Assets.Gold);
        game.Grant(Amount.Gold(777));
        LSetting.I.SetSetting(LSetting.NotifiSettingType.Overview, 1);
        game.Seconds(1);

        game.OpenCharacters();
        game.Click("Grid/AccountCreate");
        game.Seconds(1);
        game.Picture("login-servers");
        game.Back();
        game.CreateCharacter("Server_2");

        long second = LPlayer.I.PlayerID;
        Assert.NotEqual(first, second);
        Assert.Equal(2, LPlayer.I.ServerId);
        Assert.Equal(startGold, PlayerAssetsMgr.I.GetVMCount(Cfg.CfgConst.GoldId));
        Assert.Equal(0, LSetting.I.GetSettingValue(LSetting.NotifiSettingType.Overview));

        game.Quit(secondsAway: 60);
        game.AddServer(2);
        game.Start();
        game.UntilReady();
        Assert.Equal(second, LPlayer.I.PlayerID);
    }, window: true);

    [Fact]
    public void Switching_back_to_an_older_character_creates_no_third_one_on_its_server() => Play.AsNewPlayer(game =>
    {
        game.OpenCharacters();
        game.CreateCharacter("Server_1");

        game.OpenCharacters();
        game.Seconds(1);
        game.Picture("login-characters");
        game.Click("Grid/AccountCreate");
        game.Click("Server_1");
        game.Seconds(.5f);
        Assert.Equal(LocalizationMgr.Get("ERRCODE_duplicatecreateplayer"), game.Toast);

        game.Back();
        game.Click("Grid/Account2");
        game.Seconds(3);
        game.Picture("login-switch");
        game.Click("Root/Content/RightBtn");
        game.UntilReady();
        Assert.Equal(game.Player.Id, LPlayer.I.PlayerID);
    }, window: true);

    [Fact]
    public void A_refused_new_character_does_not_lock_the_player_out_of_the_old() => Play.AsNewPlayer(game =>
    {
        game.Script.Replace<CharacterCreateReq>(_ => new LoginAck { errCode = ErrCodeServerNotFound });
        game.OpenCharacters();
        game.Click("Grid/AccountCreate");
        game.Click("Server_1");
        game.Click("ButtonGroup/BtnGoldM1");
        game.Seconds(2);
        game.ExpectFailure(LoginFailEnum.HLAutoLoginFail, within: 1);

        game.Restart();

        Assert.Equal(game.Player.Id, LPlayer.I.PlayerID);
    });

    [Fact]
    public void A_whitelisted_tester_selects_the_character() => Play.AsNewPlayer(game =>
    {
        game.Quit();
        game.Servers[0].inWhiteList = true;
        game.Start();
        game.Within(5, () => game.IsShown("Grid/Account1"));
        game.Seconds(30);
        game.Back();
        game.Picture("login-choice");
        Assert.Empty(game.Recorder.All<CharacterLoginReq>());
        Assert.Equal(game.Player.Head.name, game.Text("Account1/Txt/Grid/PlayerName"));

        game.Click("Grid/Account1");
        game.Click("Root/Content/RightBtn");

        game.UntilReady();
    }, window: true);

    [Fact]
    public void The_login_waits_for_the_end_of_a_maintenance() => Play.BeforeStart(game =>
    {
        game.Servers[0].maintainEndTs = game.Server.Now.AddSeconds(100).ToUnixTimeMilliseconds();
        game.Start();
        game.Within(5, () => game.IsShown("Root/Time/Text"));
        game.Seconds(1);
        game.Picture("login-maintenance");

        game.Seconds(70);
        Assert.Single(game.Recorder.All<ServersReq>());
        Assert.Single(game.Recorder.All<AuthReq>());

        game.Within(60, () => game.IsPlaying);
    }, window: true);

    [Fact]
    public void Closing_the_notice_of_a_general_maintenance_ends_the_program() => Play.BeforeStart(game =>
    {
        game.Entrance["mt_start_at_ts"] = game.Server.Now.AddHours(-1).ToUnixTimeMilliseconds();
        game.Entrance["mt_end_at_ts"] = game.Server.Now.AddHours(1).ToUnixTimeMilliseconds();
        game.Start();

        game.Click("Root/Title/CloseBtn");

        Assert.True(game.WantsToQuit);
        Assert.Empty(game.Recorder.All<CharacterCreateReq>());
    });

    [Fact]
    public void A_banned_account_cant_get_past_its_notice() => Play.AsNewPlayer(game =>
    {
        game.Player.Account.IsBanned = true;
        Main.ReStart();

        Assert.Equal(LocalizationMgr.Format("System_Banned_Info_Content", ErrCodePfLoginFail), game.Box());
        game.Seconds(30);
        Assert.StartsWith("You can't sign in", game.Box());

        // The box has no support to contact, so its only button quits the game.
        game.Click("ButtonGroup/BtnBlueM1");
        Assert.True(game.WantsToQuit);
        Assert.Contains("ErrCodePfLoginFail", Assert.Single(Stage.TakeErrors()));
    });

    [Fact]
    public void Nothing_covers_the_notice_of_a_forced_update() => Play.BeforeStart(game =>
    {
        game.Entrance["mt_reason"] = "<html>Please update.";
        game.Script.Change<AuthAck>(answer => answer.clientVersion = "999.0");
        game.Start();

        game.Seconds(30);

        Assert.Equal("Please update.", game.Box());
        Assert.Empty(game.Recorder.All<CharacterCreateReq>());
    });

    [Fact]
    public void No_secret_reaches_the_log_or_a_file_that_others_can_read() => Play.AsNewPlayer(game =>
    {
        GMTool.isOpenNetMsgInfo = true;
        Plorn.Utils.LogUtil.SetInternalLogEnable(true);
        Main.ReStart();
        game.UntilReady();
        game.ResumeWithoutConnection();
        LSetting.I.SaveNowSetting();

        var platform = Plorn.V3SDKManager.Instance;
        string[] secrets =
            [
                SDK.I.Udid, Plorn.SDKAuth.AnonymousPassword, game.Player.Account.Token, platform.AccountToken,
                platform.GateWayResultInfo.character_jwt_token,
            ];
        string log = string.Join('\n', Stage.Logged);
        Assert.Contains(nameof(CharacterLoginReq), log);
        Assert.All(secrets, secret => Assert.DoesNotContain(secret, log));

        var holders = Directory.GetFiles(Folders.Data, "*", SearchOption.AllDirectories)
            .Where(file => new FileInfo(file).Length > 0 && secrets.Any(File.ReadAllText(file).Contains));
        Assert.NotEmpty(holders);
        Assert.All(
            holders, file => Assert.True(OperatingSystem.IsWindows() || !File.GetUnixFileMode(file).HasFlag(UnixFileMode.OtherRead), file));
    });
}
