/*
 * Drives a test player through requests and checks the answers to three session matters: records
 * replayed after a restart, a question about somebody else's account, and a login while the server
 * is in maintenance.
 */
namespace LocalServer.Tests;

public sealed class SessionTests
{
    [Fact]
    public void Guide_records_and_the_opening_day_survive_a_restart()
    {
        var player = TestPlayer.New();
        long opened = player.Player.NowMilliseconds;
        player.Send(new PlayerNewGuidReq { id = "7" });
        player.Send(new PlayerNewGuidReq { id = "7" });

        player.Restart(secondsDown: 60);

        // The id was sent twice and must come back twice, so records are kept as a list and not
        // merged.
        Assert.Equal(["7", "7"], player.Got<PlayerNewGuidNtf>().id);
        Assert.Equal(opened, player.Got<ServerInfoNtf>().FirstOpenTime);
    }

    [Fact]
    public void The_sign_in_methods_of_another_account_are_not_revealed()
    {
        var player = TestPlayer.New();

        var answer = player.Ask(new AccountReq { accountId = player.Another().LogIn().Player.Account.Id });

        Assert.Null(answer.accountInfo);
    }

    [Fact]
    public void Nobody_enters_a_server_under_maintenance()
    {
        var player = TestPlayer.New();
        // The maintenance ends one millisecond from the player's present time, so it's still
        // running at the login.
        player.Feature<AuthFeature>().Servers[0].maintainEndTs = player.Player.NowMilliseconds + 1;
        var account = player.Player.Account;

        var answer =
            player.Ask<LoginAck>(new CharacterLoginReq { accountID = account.Id, accessToken = account.Token, playerID = player.Id });

        Assert.Equal(ErrCodeServerNotFound, answer.errCode);
    }
}
