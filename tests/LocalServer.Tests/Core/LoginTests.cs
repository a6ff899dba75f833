/*
 * Checks the way into the game: a device signs in with AuthReq, receives an account and a token,
 * and uses both to create or enter a character. The tests cover what a new character receives,
 * what survives a restart, which requests are refused with which code, and what happens to a
 * client whose character is entered elsewhere. The last two tests go through all features, to see
 * that each can be made and answers its requests with the paired message.
 */
namespace LocalServer.Tests;

public class LoginTests
{
    /// <summary>
    /// A single avatar and a single frame, so a new character can only get 7 and 9, which the first
    /// test expects.
    /// </summary>
    static TableSet Tables => TestTables.Of(new CPlayerAvatar { Id = 7 }, new CAvatarFrame { Id = 9 });

    /// <summary>
    /// The default is the device that TestPlayer.New signs in with, so Auth() finds that player's
    /// account again.
    /// </summary>
    static AuthReq Auth(string device = "device") => new() { userType = "anonymous", userName = device };

    [Fact]
    public void A_new_character_receives_everything_the_client_reads_without_asking()
    {
        var player = TestPlayer.Stranger(Tables);
        var auth = player.Ask<AuthAck>(Auth());

        var login = player.Ask<LoginAck>(new CharacterCreateReq
        {
            accountID = auth.accountID, accessToken = auth.accessToken, serverID = auth.recommandServer, name = "monkey_5",
        });

        Assert.Empty(auth.characters);
        Assert.Contains(auth.servers, server => server.serverID == auth.recommandServer && !server.inWhiteList);
        Assert.True(auth.expireTs > player.World.Now.AddDays(7).ToUnixTimeSeconds());
        var info = login.playerInfo.unifyInfo;
        // The requested name "monkey_5" isn't used: the character is called "player_" and its ID.
        Assert.Equal(
            (login.playerID, $"player_{info.ID}", 7, 9, 1),
            (info.ID, info.head.name, info.head.avatarCfgID, info.head.frame, info.cityLevel));
        Assert.True(login is { errCode: ErrCodeSuccess, IsNewPlayer: true, city: { cityID: 0, armor: >= 0, coord: not null } });
    }

    [Fact]
    public void Accounts_that_never_play_are_not_saved()
    {
        var player = TestPlayer.New(Tables);

        for (int i = 0; i < 500; i++) player.Send(Auth($"device {i}"));

        // The one account left is that of the player made above, the only one with a character.
        Assert.Single(player.World.Accounts.All);
        Assert.DoesNotContain("device 499", player.World.Shared.ToText());
        // A device whose account wasn't saved can still log in, and gets a character of its own.
        Assert.NotEqual(player.Id, player.Another("device 499").LogIn().Id);
    }

    [Fact]
    public void A_known_device_finds_its_character_and_its_token_after_a_restart()
    {
        var player = TestPlayer.New(Tables);
        string token = player.Ask<AuthAck>(Auth()).accessToken;
        long id = player.Id;
        // Changed only in memory, so finding it after the restart shows that it was saved and read
        // back.
        player.Player.Head.name = "Marigold";

        var auth = player.Restart(secondsDown: 3600).Ask<AuthAck>(Auth());

        Assert.Equal(token, auth.accessToken);
        Assert.Equal((id, "Marigold"), (Assert.Single(auth.characters).playerID, auth.characters[0].meta.name));
    }

    [Theory]
    [InlineData("anonymous", "")]
    [InlineData("facebook", "somebody")]
    public void A_sign_in_without_valid_proof_is_refused(string userType, string userName)
    {
        var player = TestPlayer.Stranger(Tables);

        var auth = player.Ask(new AuthReq { userType = userType, userName = userName });

        Assert.Equal((ErrCodePfAuthFailed, ""), (auth.errCode, auth.accessToken));
        Assert.Empty(player.World.Accounts.All);
    }

    [Theory]
    [InlineData("a wrong token")]
    [InlineData("an expired token")]
    [InlineData("another's character")]
    public void A_character_cant_be_entered_with_invalid_credentials(string fault)
    {
        var owner = TestPlayer.New(Tables);
        var visitor = owner.Another();
        // For the two token cases the visitor uses the owner's device, so that nothing but the
        // token is wrong. In the third case the token is valid, but belongs to an account without
        // this character.
        var auth = visitor.Ask<AuthAck>(Auth(fault == "another's character" ? "other device" : "device"));
        // The token was issued before these 31 days pass, which outlast it.
        if (fault == "an expired token") visitor.Pass(TimeSpan.FromDays(31).TotalSeconds);

        var login = visitor.Ask<LoginAck>(new CharacterLoginReq
        {
            accountID = auth.accountID, accessToken = fault == "a wrong token" ? "" : auth.accessToken, playerID = owner.Id,
        });

        Assert.Equal(ErrCodePfAuthFailed, login.errCode);
        // A refused login must not push out the player who is already there, as a successful one
        // would.
        Assert.True(owner.IsConnected);
    }

    [Theory]
    [InlineData(2, "name", 0, ErrCodeServerNotFound)]
    [InlineData(1, " ", 0, ErrCodeNilPlayerName)]
    [InlineData(1, "<size=900>I", 0, ErrCodeNameContainInvalidChar)] // It would cover the chat of all players.
    [InlineData(1, "a name that never ends", 0, ErrCodePlayerNameLenLimit)]
    [InlineData(1, "FIRST 0", 1, ErrCodePlayerNameAlreadyExist)]
    [InlineData(1, "name", 2, ErrCodeDuplicateCreatePlayer)]
    public void A_refused_creation_adds_no_character(int serverId, string name, int before, ErrCode expected)
    {
        var player = TestPlayer.Stranger(Tables);
        var auth = player.Ask<AuthAck>(Auth());
        var request = new CharacterCreateReq
        {
            accountID = auth.accountID,
            accessToken = auth.accessToken,
            serverID = serverId,
            name = name,
        };
        // Creates "first 0", "first 1" and so on beforehand. "FIRST 0" is then refused because
        // names are compared without regard to case, and with two characters the account can't
        // have a third.
        for (int i = 0; i < before; i++)
        {
            player.Send(
                new CharacterCreateReq { accountID = auth.accountID, accessToken = auth.accessToken, serverID = 1, name = $"first {i}" });
        }

        Assert.Equal(expected, player.Ask<LoginAck>(request).errCode);
        Assert.Equal(before, player.Ask<AuthAck>(Auth()).characters.Count);
    }

    [Fact]
    public void A_login_elsewhere_drops_the_first_client_with_the_reason()
    {
        var first = TestPlayer.New(Tables);

        var second = first.Another("device").LogIn();

        Assert.Equal(KickoutReasonOtherLogin, first.Got<KickoutNtf>().reason);
        Assert.False(first.IsConnected);
        Assert.True(second.IsConnected);
        Assert.Equal(first.Id, second.Id);
    }

    [Theory]
    [InlineData(false, ErrCodeFastLoginSecretErr)]
    [InlineData(true, ErrCodeSuccess)]
    public void Fast_login_needs_the_development_option(bool development, ErrCode expected)
    {
        var owner = TestPlayer.New(Tables, development);

        // This request carries only a player ID and no token, so the option alone decides.
        Assert.Equal(expected, owner.Another().Ask<LoginAck>(new FastLoginReq { playerID = owner.Id }).errCode);
    }

    [Fact]
    public void Every_feature_can_be_made()
    {
        var world = TestPlayer.Stranger().World;

        // Assert.All accepts an empty list, so this makes sure that the features were found at
        // all.
        Assert.Contains(typeof(CharacterFeature), FeatureSet.All);
        Assert.All(FeatureSet.All, feature => Assert.IsType(feature, world.Features.Get(feature)));
    }

    /// <summary>The client waits for a message of that class, for example before a button works again.</summary>
    [Fact]
    public void Each_request_is_answered_by_the_message_it_is_paired_with()
    {
        var player = TestPlayer.AtStage(25);
        // Finds the requests by the shape of their handlers: public methods that take exactly a
        // Player and a type whose name ends in "Req". A handler with any other signature isn't
        // covered.
        var requests = FeatureSet.All.SelectMany(feature => feature.GetMethods()).Select(method => method.GetParameters())
            .Where(taken => taken is [var who, var what] && who.ParameterType == typeof(Player) && what.ParameterType.Name.EndsWith("Req"))
            .Select(taken => taken[1].ParameterType);

        Assert.All(requests, request =>
        {
            // The request has only default values, so a handler must send its paired answer even
            // when it can't do what is asked.
            var question = (IMessage)Activator.CreateInstance(request)!;
            player.Send(question);
            if (question is IRequest { Answer: var answer }) Assert.Contains(answer.Name, player.Names);
        });
    }
}
