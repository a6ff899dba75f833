namespace LocalServer.Tests;

public sealed class SessionTests
{
    [Fact]
    public void Guide_records_and_the_day_of_opening_outlast_a_restart()
    {
        var player = TestPlayer.New();
        long opened = player.Player.NowMilliseconds;
        player.Send(new PlayerNewGuidReq { id = "7" });
        player.Send(new PlayerNewGuidReq { id = "7" });

        player.Restart(secondsDown: 60);

        Assert.Equal(["7", "7"], player.Got<PlayerNewGuidNtf>().id);
        Assert.Equal(opened, player.Got<ServerInfoNtf>().FirstOpenTime);
    }

    [Fact]
    public void Nobody_learns_how_another_account_signs_in()
    {
        var player = TestPlayer.New();

        var answer = player.Ask<AccountAck>(new AccountReq { accountId = player.Another().LogIn().Player.Account.Id });

        Assert.Null(answer.accountInfo);
    }

    [Fact]
    public void Nobody_enters_a_server_under_maintenance()
    {
        var player = TestPlayer.New();
        player.Feature<AuthFeature>().Servers[0].maintainEndTs = player.Player.NowMilliseconds + 1;
        var account = player.Player.Account;

        var answer = player.Ask<LoginAck>(new CharacterLoginReq { accountID = account.Id, accessToken = account.Token, playerID = player.Id });

        Assert.Equal(ErrCodeServerNotFound, answer.errCode);
    }

    [Theory]
    [InlineData(false, "addasset 1 vm 11151001 100")]
    [InlineData(true, "addasset 1 vm 5 100")]
    [InlineData(true, "addasset 1 vm 11151001 lots")]
    [InlineData(true, "stage 1 0")]
    [InlineData(true, "")]
    public void A_refused_command_changes_nothing(bool development, string line)
    {
        var player = TestPlayer.New(development: development);
        string before = player.SavedState();

        var answer = player.Ask<GMAck>(new GMReq { args = [.. line.Split(' ')] });

        Assert.NotEqual("", answer.errMsg);
        Assert.Equal(before, player.SavedState());
    }

    [Fact]
    public void Commands_stay_within_what_the_tables_allow()
    {
        var player = TestPlayer.New(development: true);

        player.Send(new GMReq { args = ["addasset", "1", "vm", "11151001", "-2000000000"] });
        player.Send(new GMReq { args = ["getTech", "1"] });

        Assert.Equal(0, player.Player.Assets.Gold);
        Assert.All(player.World.Tables.All<CR8Tech>().GroupBy(row => row.Type),
            kind => Assert.Equal(kind.Max(row => row.Level), player.Player.Techs.LevelOf(kind.Key)));
    }
}
