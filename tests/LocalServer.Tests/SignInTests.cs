/*
 * Checks the tokens that guard the web calls. An account signs in and gets an account token, which
 * is exchanged for a character token, and only the latter opens the character's calls. Ask sends a
 * call with a token and returns its status, and AccountToken does the sign-in for a player's
 * owner.
 */
using System.Text.Json.Nodes;

namespace LocalServer.Tests;

public sealed class SignInTests
{
    /// <summary>
    /// The body is parsed only for status 200 and is null otherwise, so reading a token from a
    /// refused call fails the test. Without a token the header holds just the word Bearer.
    /// </summary>
    static (int Status, JsonNode? Body) Ask(TestPlayer player, string address, string? token = null)
    {
        var answer = player.Ask(new WebCall(address) { Headers = { ["Authorization"] = $"Bearer {token}" } });
        return (answer.Status, answer.Status == 200 ? JsonNode.Parse(answer.Body) : null);
    }

    static string AccountToken(TestPlayer player)
    {
        string user = player.World.Accounts.OwnerOf(player.Id)!.UserName;
        return $"{Ask(player, $"/plorn/Auth/authorize?password=x&user=anonymous:{user}").Body!["jwt"]}";
    }

    [Fact]
    public void A_character_token_is_only_issued_to_its_owner()
    {
        var player = TestPlayer.New();
        string address = $"/plorn/GateWay/authorize/character?current_character_id={player.Id}";

        // The token is valid but belongs to another account, hence 403 and not 401.
        Assert.Equal(403, Ask(player, address, AccountToken(player.Another().LogIn())).Status);
        Assert.Equal(
            200, Ask(player, "/plorn/GateWay/character/heartbeat", $"{Ask(player, address, AccountToken(player)).Body!["jwt"]}").Status);
    }

    [Fact]
    public void A_token_survives_a_restart_and_a_long_pause_but_forged_or_misused_ones_are_refused()
    {
        var player = TestPlayer.New();
        string token = AccountToken(player);
        player = player.Restart();
        player.Pass(TimeSpan.FromDays(20).TotalSeconds);

        Assert.Equal(200, Ask(player, "/plorn/Auth/refresh/token", token).Status);
        // The replacement changes the account named inside the token but not its signature. It
        // relies on the new player's account ID starting with 1; otherwise nothing would be
        // altered and the call would succeed.
        Assert.Equal(401, Ask(player, "/plorn/Auth/refresh/token", token.Replace("account.1", "account.2")).Status);
        // This token is genuine, but it is an account token where a character token is needed.
        Assert.Equal(401, Ask(player, "/plorn/GateWay/character/heartbeat", token).Status);
        player.Pass(TimeSpan.FromDays(10).TotalSeconds);
        // The token is now 30 days old and has expired. Refreshing it on day 20 did not prolong
        // the old one.
        Assert.Equal(401, Ask(player, "/plorn/Auth/refresh/token", token).Status);
    }

    /// <summary>
    /// The cases are a kind of sign-in other than anonymous, an anonymous one without a device
    /// name, and a name without any kind.
    /// </summary>
    [Theory]
    [InlineData("googleplusv3:ann")]
    [InlineData("anonymous:")]
    [InlineData("ann")]
    public void A_sign_in_with_neither_a_device_nor_a_valid_passport_is_refused(string user) =>
        Assert.Equal(403, Ask(TestPlayer.New(), $"/plorn/Auth/authorize?password=x&user={user}").Status);
}
