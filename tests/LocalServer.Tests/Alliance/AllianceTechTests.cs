namespace LocalServer.Tests;

public sealed class AllianceTechTests
{
    const int Minute = 60, Hour = 3600, Boots = 1, MarchSpeed = 30001, DonationPoint = 11171005, AllianceCoin = Cfg.CfgConst.AllianceCoinId;

    [Fact]
    public void Donations_fill_the_bar_and_research_speeds_up_all_members()
    {
        var player = TestPlayer.Founder();
        player.Grant(Amount.Gold(100_000), Amount.Diamonds(1000));
        var open = Assert.Single(player.Ask(new UnionTechReq()).techs);
        Assert.Equal((Boots, 0), (open.groupId, open.level));
        Assert.Equal(ErrCodeUnionTechDonateNotFull, Research().err);

        UnionTechDonateR8Ack last;
        long points = player.Player.Assets["recover", DonationPoint];
        long coins = player.Player.Assets["vm", AllianceCoin];
        long earned = 0;
        Assert.Equal(ErrCodeSuccess, (last = Donate(DonateTypeCoin)).err);
        Assert.Equal(points - 1, player.Player.Assets["recover", DonationPoint]);
        while (last.err == ErrCodeSuccess)
        {
            earned += last.multiple * 5;
            last = Donate(DonateTypeDiamond);
        }

        Assert.Equal(ErrCodeUnionTechPointResearchMax, last.err);
        Assert.Equal(coins + earned, player.Player.Assets["vm", AllianceCoin]);

        Assert.True(Research().tech.timeStamp > player.Player.NowMilliseconds);
        player.Pass(10 * Minute);

        Assert.Equal((1, 0), (player.Got<UnionTechNtf>().tech[0].level, player.Got<UnionTechNtf>().tech[0].exp));
        Assert.Equal(.01, player.Got<UnionPropNtf>().propMap[MarchSpeed], 6);

        UnionTechDonateR8Ack Donate(DonateType type) => player.Ask(new UnionTechDonateR8Req { groupId = Boots, dTyp = type });
        ResearchUnionTechAck Research() => player.Ask(new ResearchUnionTechReq { groupId = Boots });
    }

    [Fact]
    public void Neighbours_work_on_technologies_and_a_member_may_neither_research_nor_recommend()
    {
        var player = TestPlayer.InAlliance();
        int before = Sum();

        Assert.Equal(ErrCodeUnionAuthorityDenied, player.Ask(new ResearchUnionTechReq { groupId = Boots }).err);
        Assert.Equal(ErrCodeUnionAuthorityDenied, player.Ask(new RecommendUnionTechReq { groupId = Boots, isRecommend = true }).err);
        player = player.Restart(secondsDown: 72 * Hour);

        Assert.InRange(Sum(), before + 3, before + 12);

        int Sum() => player.Ask(new UnionTechReq()).techs.Sum(tech => tech.level);
    }

    [Fact]
    public void Where_only_players_can_start_research_there_is_still_something_to_donate_for()
    {
        var player = TestPlayer.Founder().Restart(secondsDown: 72 * Hour);
        player.Grant(Amount.Gold(100_000));

        var bar = Assert.Single(player.Ask(new UnionTechReq()).techs);
        Assert.True(bar.exp > 0);
        UnionTechDonateR8Ack answer;
        int donations = 0;
        while ((answer = player.Ask(new UnionTechDonateR8Req { groupId = Boots })).err == ErrCodeSuccess)
            donations += answer.multiple;

        Assert.Equal(ErrCodeUnionTechPointResearchMax, answer.err);
        Assert.True(donations >= 5);
    }

    [Fact]
    public void Members_are_told_at_once_which_technologies_a_finished_one_unlocked()
    {
        var player = TestPlayer.Founder();
        player.Feature<AllianceBookFeature>().Open(player.Alliance.Id)!.Techs[Boots] =
            new() { Level = 1, ResearchEnds = player.Player.NowMilliseconds + 1000 };
        player.Player.Raise(new AllianceWorkScheduled());

        player.Pass(Minute);
        var told = player.Got<UnionTechNtf>().tech.Select(tech => tech.groupId).ToArray();

        Assert.True(told.Length > 1);
        Assert.Equal(player.Ask(new UnionTechReq()).techs.Select(tech => tech.groupId), told.Order());
    }

    [Fact]
    public void Leaving_the_alliance_ends_its_bonuses()
    {
        var player = TestPlayer.InAlliance();
        const double technologies = .03, fortress = .01;
        Assert.Equal(technologies + fortress, player.Ask<UnionPropNtf>(new UnionPropReq()).propMap[MarchSpeed], 6);

        player.Ask(new QuitUnionReq());

        Assert.Empty(player.Got<UnionPropNtf>().propMap);
    }
}
