using static Logic.LoginFailEnum;

namespace Testing;

/// <summary>Whatever goes wrong during a login, it ends in the game or in a window with a way to continue.</summary>
public sealed class LoginFaultTests
{
    static readonly Dictionary<string, Action<PlayDriver>> Faults = new()
    {
        ["no gateway address"] = game => game.Entrance["gate_addr"] = "nowhere",
        ["closed gateway"] = game => game.Entrance["gate_addr"] = "127.0.0.1:1",
        ["authorization unanswered"] = game => game.Script.Drop<AuthAck>(FaultScript.Always),
        ["authorization refused"] = game => game.Script.Change<AuthAck>(answer => answer.errCode = ErrCodePfAuthFailed),
        ["cut before authorization"] = game => game.Script.CutBefore<AuthAck>(),
        ["cut after authorization"] = game => game.Script.CutAfter<AuthAck>(),
        ["unlisted server"] = game => game.Script.Change<AuthAck>(answer => answer.recommandServer = 77),
        ["login unanswered"] = game => game.Script.Drop<LoginAck>(),
        ["login refused"] = game => game.Script.Change<LoginAck>(answer => answer.errCode = ErrCodeServerData),
        ["cut after login"] = game => game.Script.CutAfter<LoginAck>(),
        ["player record missing"] = game => game.Script.Drop<PlayerInfoAck>(),
        ["cut after player record"] = game => game.Script.CutAfter<PlayerInfoAck>(),

        ["two authorizations lost"] = game => game.Script.Drop<AuthAck>(times: 2),
        ["authorization after its limit"] = game => game.Script.Delay<AuthAck>(17, times: 3),
        ["player record after its limit"] = game => game.Script.Delay<PlayerInfoAck>(22),
        ["skins unanswered"] = game => game.Script.Drop<GetAllSkinAck>(),
        ["sign-in unanswered"] = game => game.Script.DelayWeb("/plorn/Auth/authorize/anonymous", 1000, FaultScript.Always),
        ["everything twice"] = game =>
        {
            game.Script.Double<AuthAck>();
            game.Script.Double<LoginAck>();
            game.Script.Double<PlayerInfoAck>();
            game.Script.Double<AccountAck>();
            game.Script.Double<GetAllSkinAck>();
        },
    };

    [Theory]
    [InlineData("no gateway address", GSGatewayFail, 11)]
    [InlineData("closed gateway", HLGatewayFail, 11)]
    [InlineData("authorization unanswered", GSAuthFail, 17)]
    [InlineData("authorization refused", HLAuthFail, 2)]
    [InlineData("cut before authorization", HLNetDisconnect, 2)]
    [InlineData("cut after authorization", HLNetDisconnect, 2)]
    [InlineData("unlisted server", LastServerIDFail, 2)]
    [InlineData("login unanswered", GSAutoLoginFail, 7)]
    [InlineData("login refused", HLAutoLoginFail, 2)]
    [InlineData("cut after login", HLNetDisconnect, 2)]
    [InlineData("player record missing", GSAutoLoginFail, 22)]
    [InlineData("cut after player record", HLNetDisconnect, 2)]
    public void A_failed_login_ends_in_the_failure_window(string fault, LoginFailEnum reason, float within) => Play.BeforeStart(game =>
    {
        Faults[fault](game);
        game.Start();
        game.Within(5, () => Main.Inited);

        game.ExpectFailure(reason, within);
    });

    [Theory]
    [InlineData("two authorizations lost", 0)]
    [InlineData("authorization after its limit", 1)]
    [InlineData("player record after its limit", 1)]
    [InlineData("skins unanswered", 0)]
    [InlineData("sign-in unanswered", 0)]
    [InlineData("everything twice", 0)]
    public void A_login_survives_late_and_repeated_answers(string fault, int failureWindows) => Play.BeforeStart(game =>
    {
        Faults[fault](game);
        game.Start();
        game.UntilReady();
        game.Seconds(12);

        Assert.Equal(failureWindows, Stage.TakeErrors().Count(error => error.Contains("Fail]")));
        Assert.False(game.IsShown("Content/TxtInfo"));
        Assert.Single(game.Recorder.All<CharacterCreateReq>());
        Assert.Single(game.Recorder.All<AssetReq>());
    });

    [Fact]
    public void A_sign_in_method_known_only_to_another_device_locks_nobody_out() => Play.BeforeStart(game =>
    {
        game.Script.Change<AccountAck>(answer =>
            answer.accountInfo!.accounts.Add(new() { userType = "lantern", lastLogin = long.MaxValue }));
        game.Start();
        game.UntilReady();
        game.Within(5, () => game.Recorder.All<AccountAck>().Any());
        long id = LPlayer.I.PlayerID;

        game.Restart();
        Assert.Equal(id, LPlayer.I.PlayerID);
    });

    [Fact]
    public void The_gateway_configured_in_the_build_overrides_that_of_the_entrance() => Play.BeforeStart(game =>
    {
        game.Entrance["gate_addr"] = "nowhere";
        game.Start();
        Q5R8Config.I.GateAddr = game.Server.Addresses.Gate;

        game.UntilReady();
    });

    [Fact]
    public void A_sign_in_that_fails_once_still_gives_access_to_chat_and_letters() => Play.BeforeStart(game =>
    {
        game.Script.ReplaceWeb("/plorn/Auth/authorize/anonymous", new WebAnswer(503));
        game.Start();
        game.UntilReady();

        game.Within(15, () => LChat.I.IsOnline);
        Stage.TakeErrors();
    });

    [Theory]
    [InlineData(typeof(GSSDK))]
    [InlineData(typeof(GSAuth))]
    [InlineData(typeof(GSAutoLogin))]
    [InlineData(typeof(GSFTE))]
    [InlineData(typeof(GSGamePlay))]
    public void After_a_server_crash_at_any_login_stage_the_player_can_restart(Type stage) => Play.BeforeStart(game =>
    {
        game.Start();
        game.Within(10, () => stage.IsInstanceOfType(GSSwitchMgr.CurrentState));

        game.StopServer();
        game.Box(within: 50);
        game.Seconds(1);
        game.Click("ButtonGroup/BtnBlueM1");
        Assert.True(game.WantsToRestart);

        Stage.TakeErrors();
        game.Restart();
        Assert.Single(Assert.Single(game.Server.Accounts.All).Characters);
    });

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void Setting_the_clock_neither_shortens_a_wait_nor_lengthens_it(int days) => Play.BeforeStart(game =>
    {
        game.Entrance["gate_addr"] = "nowhere";
        game.Start();
        game.Within(5, () => GSSwitchMgr.CurrentState is GSGateway);

        Host.SetDate(Clock.UtcNow.AddDays(days));
        game.Seconds(9);

        Assert.False(game.IsShown("Content/TxtInfo"));
        game.ExpectFailure(GSGatewayFail, within: 2);
    });
}
