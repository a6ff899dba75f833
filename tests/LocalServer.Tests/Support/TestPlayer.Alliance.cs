namespace LocalServer.Tests;

sealed partial class TestPlayer
{
    const int AllianceStage = 18;

    /// <summary>A player who may join an alliance.</summary>
    public static TestPlayer AtAllianceStage(int seed = 1) => New(seed: seed).ReachAllianceStage();

    /// <summary>A member of the alliance that invites newcomers.</summary>
    public static TestPlayer InAlliance(int seed = 1)
    {
        var player = AtAllianceStage(seed);
        player.Ask(new QuickJoinUnionReq());
        return player;
    }

    /// <summary>The leader of an alliance of his own.</summary>
    public static TestPlayer Founder(bool onRequest = false, int seed = 1)
    {
        var player = AtAllianceStage(seed);
        player.Grant(Amount.Diamonds(1000));
        var answer = player.Ask(new CreateUnionReq { nickName = "WILL", name = "Willows", lang = 1, needApply = onRequest });
        Assert.Equal(ErrCodeSuccess, answer.errCode);
        return player;
    }

    /// <summary>Somebody else at the same server and in the same alliance.</summary>
    public TestPlayer Ally(string otherDevice = "other device")
    {
        var ally = Another(otherDevice).LogIn().ReachAllianceStage();
        Assert.Equal(ErrCodeSuccess, ally.Ask(new JoinUnionReq { unionID = Alliance.Id }).errCode);
        return ally;
    }

    public TestPlayer ReachAllianceStage() => Reach(AllianceStage);

    public Alliance Alliance => World.Features.Get<AllianceBookFeature>().FindOf(Id)!;
}
