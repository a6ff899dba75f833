using System.Diagnostics;
using System.Text.Json.Nodes;

namespace LocalServer.Tests;

public sealed class PassportTests
{
    const string Google = "googleplusv3", Facebook = "facebook", RoseCredentials = "name=Rosehip&password=dew+on+hay";

    static JsonNode? Ask(TestPlayer player, string address, string token = "")
    {
        var answer = player.Ask(new WebCall(address) { Headers = { ["Authorization"] = $"Bearer {token}" } });
        return answer.Status == 200 ? JsonNode.Parse(answer.Body) : null;
    }

    static JsonNode Passport(TestPlayer player, string call, string form) => Ask(player, $"/plorn/Auth/passport/{call}?{form}")!;

    static string AccountToken(TestPlayer player) =>
        $"{Ask(player, $"/plorn/Auth/authorize?password=x&user=anonymous:{player.Player.Account.UserName}")!["jwt"]}";

    static bool Link(TestPlayer player, string channel, JsonNode shown) =>
        (bool)Ask(player, $"/plorn/Auth/account_link?user={channel}:{shown["id"]}@app&password={shown["proof"]}",
            AccountToken(player))!["success"]!;

    static AuthAck SignIn(TestPlayer player, string channel, JsonNode shown, string device = "") => player.Ask(
        new AuthReq
        {
            userType = channel,
            userName = $"{shown["id"]}@app",
            password = $"{shown["proof"]}",
            cInfo = new() { openUDID = device },
        });

    [Theory]
    [InlineData(Google)]
    [InlineData(Facebook)]
    public void A_linked_passport_restores_the_account_on_another_device(string channel)
    {
        var player = TestPlayer.New();
        Assert.True(Link(player, Google, Passport(player, "make", RoseCredentials)));
        player = player.Restart();

        var elsewhere = player.Another();
        var auth = SignIn(elsewhere, channel, Passport(elsewhere, "show", RoseCredentials.Replace("Rosehip", "+rosehip")), "other device");

        Assert.Equal(player.Id, Assert.Single(auth.characters).playerID);
        elsewhere.Ask<LoginAck>(new CharacterLoginReq
        {
            accountID = auth.accountID, accessToken = auth.accessToken, playerID = player.Id, cInfo = new() { openUDID = "other device" },
        });
        var signIn = Assert.Single(elsewhere.Ask(new AccountReq { accountId = auth.accountID }).accountInfo!.accounts);
        Assert.Equal((Google, "1"), (signIn.userType, signIn.userName));
    }

    [Theory]
    [InlineData("show", "name=Nobody&password=dew+on+hay", "Account_sheet_wrong")]
    [InlineData("show", "name=Rosehip&password=dew", "Account_sheet_wrong")]
    [InlineData("make", "name=Rosehip&password=dew", "Account_sheet_taken")]
    [InlineData("make", "name=Nettle&password=short", "Account_sheet_short")]
    [InlineData("make", "name=++N+++&password=dew+on+hay", "Account_sheet_short")]
    [InlineData("renew", "device=device", "Account_sheet_wrong")]
    public void A_refused_passport_gives_the_reason_and_no_proof(string call, string form, string reason)
    {
        var player = TestPlayer.New();
        Passport(player, "make", RoseCredentials);

        var answer = Passport(player, call, form);

        Assert.Equal((reason, null), ($"{answer["refusal"]}", answer["proof"]));
    }

    [Fact]
    public void An_unknown_name_is_refused_as_slowly_as_a_wrong_password()
    {
        var player = TestPlayer.New();
        Passport(player, "make", RoseCredentials);
        TimeSpan Best(string name) => Enumerable.Range(0, 5).Min(_ =>
        {
            long start = Stopwatch.GetTimestamp();
            Passport(player, "show", $"name={name}&password=guess");
            return Stopwatch.GetElapsedTime(start);
        });

        // Without a dummy check, it would take a hundredth of the time. On a busy machine, the times can differ by a factor of a few.
        Assert.InRange(Best("Nobody") / Best("Rosehip"), .1, 10);
    }

    [Fact]
    public void A_passport_can_only_sign_in_with_its_own_proof()
    {
        var player = TestPlayer.New();
        var rose = Passport(player, "make", RoseCredentials);
        var nettle = Passport(player, "make", "name=Nettle&password=dew+on+hay");
        Link(player, Google, rose);

        foreach (string proof in (string[])["", "1", $"{nettle["proof"]}", AccountToken(player), $"{rose["proof"]}0"])
        {
            Assert.Equal(ErrCodePfAuthFailed, player.Ask(new AuthReq { userType = Google, userName = "1@app", password = proof }).errCode);
            Assert.Null(Ask(player, $"/plorn/Auth/authorize?user={Google}:1@app&password={proof}"));
        }

        Assert.Equal(ErrCodeSuccess, SignIn(player, Google, rose).errCode);
    }

    [Fact]
    public void A_passport_leads_to_one_account_and_a_channel_holds_one_passport()
    {
        var player = TestPlayer.New();
        var other = player.Another().LogIn();
        var rose = Passport(player, "make", RoseCredentials);
        var nettle = Passport(player, "make", "name=Nettle&password=dew+on+hay");

        Assert.True(Link(player, Google, rose));
        Assert.False(Link(other, Google, rose));
        Assert.False(Link(player, Google, nettle));
        Assert.True(Link(player, Facebook, nettle));
        Assert.Equal(player.Id, Assert.Single(SignIn(player, Google, rose).characters).playerID);

        AccountUnlinkReq unlink = new() { toUserType = Google, toUserName = "1@app", toPassword = $"{nettle["proof"]}" };
        Assert.NotEqual(ErrCodeSuccess, player.Ask(unlink).errCode);
        unlink.toPassword = $"{rose["proof"]}";
        Assert.Equal(ErrCodeSuccess, player.Ask(unlink).errCode);
        Assert.True(Link(other, Google, rose));
    }

    [Fact]
    public void An_account_created_with_a_passport_is_reached_by_both_channels_and_owns_the_passport()
    {
        var player = TestPlayer.New();
        var rose = Passport(player, "make", RoseCredentials);
        var tablet = player.Another("tablet");
        var began = SignIn(tablet, Google, rose);
        Assert.Empty(began.characters);
        long made = tablet.Ask<LoginAck>(new CharacterCreateReq
        {
            accountID = began.accountID, accessToken = began.accessToken, serverID = 1, name = "Rosehip",
        }).playerID;

        Assert.Equal(made, Assert.Single(SignIn(player.Another("phone"), Facebook, rose).characters).playerID);
        Assert.False(Link(player, Facebook, rose));
    }

    [Fact]
    public void A_device_remembers_its_passport_until_it_returns_to_its_own_account()
    {
        var player = TestPlayer.New();
        var rose = Passport(player, "make", RoseCredentials);
        Link(player, Google, rose);

        SignIn(player, Google, rose, "tablet");
        Assert.Equal("Rosehip", $"{Passport(player, "renew", "device=tablet")["name"]}");

        player.Ask(new AuthReq { userType = AuthFeature.Anonymous, userName = "tablet", cInfo = new() { openUDID = "tablet" } });
        Assert.Null(Passport(player, "renew", "device=tablet")["proof"]);
    }

    [Fact]
    public void No_password_is_saved()
    {
        var player = TestPlayer.New();
        Passport(player, "make", RoseCredentials);
        player.World.Save();

        string saved = File.ReadAllText(Path.Combine(player.World.Options.DataFolder, "accounts.json"));
        Assert.Contains("Rosehip", saved);
        Assert.DoesNotContain("dew on hay", saved);
    }
}
