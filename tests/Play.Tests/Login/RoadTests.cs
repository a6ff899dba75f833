using cspb;
using Logic;
using Script.Logo;

namespace Testing.Login;

/// <summary>The ways from the gateway into play.</summary>
public sealed class RoadTests
{
    [Fact]
    public void A_new_player_gets_a_character_and_all_its_tokens() => Play.AsNewPlayer(game =>
    {
        Assert.Equal(game.Player.Id, LPlayer.I.PlayerID);
        Assert.StartsWith("monkey_", game.Player.Head.name);
        Assert.NotEmpty(Plorn.V3SDKManager.Instance.GateWayResultInfo.character_jwt_token);
        Assert.False(game.IsShown("LogoLoading/Bar"));
    });

    [Fact]
    public void A_known_player_comes_back_to_the_same_character() => Play.AsNewPlayer(game =>
    {
        long playerId = LPlayer.I.PlayerID;

        game.Restart(secondsAway: 60);

        Assert.Equal(playerId, Assert.Single(game.Recorder.All<CharacterLoginReq>()).playerID);
        Assert.Empty(game.Recorder.All<CharacterCreateReq>());
    });

    [Fact]
    public void Two_restarts_in_one_frame_make_one_login() => Play.AsNewPlayer(game =>
    {
        game.Recorder.Clear();

        Main.ReStart();
        Main.ReStart();
        game.UntilReady();
        game.Seconds(60);

        Assert.Single(game.Recorder.All<AuthReq>());
        Assert.Single(game.Recorder.All<CharacterLoginReq>());
    });
}
