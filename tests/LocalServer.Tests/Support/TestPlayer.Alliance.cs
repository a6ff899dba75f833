namespace LocalServer.Tests;

sealed partial class TestPlayer
{
    const int AllianceStage = 18;

    /// <summary>Creates a player who can join an alliance.</summary>
    public static TestPlayer AtAllianceStage(int seed = 1) => New(seed: seed).ReachAllianceStage();

    /// <summary>Creates a member of the alliance that is recommended to new players.</summary>
    public static TestPlayer InAlliance(int seed = 1)
    {
        var player = AtAllianceStage(seed);
        player.Ask(new QuickJoinUnionReq());
        return player;
    }

    /// <summary>Creates a player who leads their own alliance.</summary>
    public static TestPlayer Founder(bool onRequest = false, int seed = 1)
    {
        var player = AtAllianceStage(seed);
        player.Grant(Amount.Diamonds(1000));
        var answer = player.Ask(new CreateUnionReq { nickName = "WILL", name = "Willows", lang = 1, needApply = onRequest });
        Assert.Equal(ErrCodeSuccess, answer.errCode);
        return player;
    }

    /// <summary>Creates another player on the same server and in the same alliance.</summary>
    public TestPlayer Ally(string otherDevice = "other device")
    {
        var ally = Another(otherDevice).LogIn().ReachAllianceStage();
        Assert.Equal(ErrCodeSuccess, ally.Ask(new JoinUnionReq { unionID = Alliance.Id }).errCode);
        return ally;
    }

    public TestPlayer ReachAllianceStage() => Reach(AllianceStage);

    public Alliance Alliance => World.Features.Get<AllianceBookFeature>().AllianceOf(Id)!;
}
