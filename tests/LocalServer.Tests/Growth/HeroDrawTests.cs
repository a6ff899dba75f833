using Cfg;
using static LocalServer.HeroDrawFeature;

namespace LocalServer.Tests;

public class HeroDrawTests
{
    const int Free = 1, Ticket = 2;

    [Theory]
    [InlineData(NormalPool)]
    [InlineData(AdvancedPool)]
    public void The_odds_are_those_that_the_pool_shows(int pool)
    {
        const int draws = 100_000;
        var player = WithTickets(0);
        var tables = player.Player.Tables;
        var drawn = new Dictionary<int, int>();
        int dry = 0;
        for (int i = 0; i < draws / 10; i++)
        {
            RemoveHeroes(player);
            player.Grant(Amount.Item(pool == NormalPool ? CfgConst.NormalTicketId : CfgConst.AdvancedTicketId, 10));
            foreach (var reward in player.Feature<HeroDrawFeature>().Draw(player.Player, Ten(pool)).rewards)
            {
                int stars = tables.Get<CR8Hero>(reward.ID).StarRating;
                bool isGuaranteed = pool == AdvancedPool && dry == tables.DrawsToBestHero - 1;
                if (!isGuaranteed) drawn[stars] = drawn.GetValueOrDefault(stars) + 1;
                dry = stars == tables.BestDrawnStars ? 0 : dry + 1;
                Assert.True(pool == NormalPool || dry < tables.DrawsToBestHero);
            }
        }

        int shownPool = pool == NormalPool ? 4 : 5;
        var shown = tables.All<CR8ProbabilityTipsTotal>().Where(row => row.ProbabilityTipsID == shownPool)
            .ToDictionary(row => int.Parse(row.TotalDes[^1..]), row => double.Parse(row.TotalPro.TrimEnd('%')) / 100);
        Assert.Equal(shown.Keys.Order(), drawn.Keys.Order());
        Assert.All(shown, line => Assert.Equal(line.Value, (double)drawn[line.Key] / drawn.Values.Sum(), .005));
    }

    [Fact]
    public void A_draw_costs_its_tickets_and_yields_heroes_at_level_1()
    {
        var player = WithTickets(11);

        var answer = player.Ask<HeroLotteryAck>(Ten(NormalPool));

        string[] others = ["PowerNtf", "QuestChangeNtf", "R8QuestsNtf", "HeroAltarInfoNtf", "WallBondageHeroAddNtf"];
        Assert.Equal(["AssetNtf", "HeroInfoNtf", "HeroLotteryAck"], player.Names.Except(others));
        Assert.Equal(answer.rewards.Select(reward => reward.ID), player.Player.Heroes.All.TakeLast(10).Select(hero => hero.cfgId));
        Assert.All(player.Player.Heroes.All.TakeLast(10), hero => Assert.Equal(1, hero.level));
        Assert.Equal((1, 100), (player.Player.Assets["item", CfgConst.NormalTicketId], answer.LeftScore));
        player.AssertRefused(Ten(NormalPool), ErrCodeAssetCountItem);
    }

    [Fact]
    public void A_hero_who_will_soon_join_by_progress_cant_be_drawn()
    {
        const int quarryman = 1005003, joins = 15;
        Assert.DoesNotContain(quarryman, DrawnAt(joins));
        Assert.Contains(quarryman, DrawnAt(joins + 1));

        static HashSet<int> DrawnAt(int stage)
        {
            var player = WithTickets(300);
            player.Player.Progress.Stage = stage;
            HashSet<int> drawn = [];
            for (int i = 0; i < 30; i++)
            {
                RemoveHeroes(player);
                drawn.UnionWith(player.Feature<HeroDrawFeature>().Draw(player.Player, Ten(NormalPool)).rewards.Select(reward => reward.ID));
            }

            return drawn;
        }
    }

    [Theory]
    [InlineData(1, 1, Ticket, ErrCodeInvalidHeroLotteryType)]
    [InlineData(NormalPool, 100, Ticket, ErrCodeWrongParam)]
    [InlineData(NormalPool, 10, Free, ErrCodeWrongParam)]
    [InlineData(NormalPool, 1, 0, ErrCodeWrongParam)]
    public void An_invalid_draw_changes_nothing(int pool, int times, int cost, ErrCode expected) =>
        WithTickets(99).AssertRefused(new HeroLotteryReq { lotteryId = pool, Times = times, costType = cost }, expected);

    [Fact]
    public void A_full_hero_list_accepts_no_more_heroes()
    {
        var player = WithTickets(99);
        while (player.Player.Heroes.All.Count() < player.Player.Heroes.Capacity - 9)
            player.Player.Heroes.Add(1005001, 1);

        player.AssertRefused(Ten(NormalPool), ErrCodeHeroListFull);
        Assert.Equal(ErrCodeSuccess, player.Ask<HeroLotteryAck>(One(NormalPool, Ticket)).err);
    }

    /// <summary>The pause also passes while the server is down.</summary>
    [Theory]
    [InlineData(NormalPool, 600)]
    [InlineData(AdvancedPool, 24 * 3600)]
    public void The_free_draw_returns_after_its_cooldown(int pool, int pause)
    {
        var player = WithTickets(0);
        Assert.Single(player.Ask<HeroLotteryAck>(One(pool, Free)).rewards);

        player.AssertRefused(One(pool, Free), ErrCodeHeroHeroLotteryCD);
        player.Restart(pause - 1).AssertRefused(One(pool, Free), ErrCodeHeroHeroLotteryCD);
        player.Pass(1);
        Assert.Equal(ErrCodeSuccess, player.Ask<HeroLotteryAck>(One(pool, Free)).err);
    }

    [Fact]
    public void A_new_day_and_a_new_era_bring_free_draws()
    {
        var player = WithTickets(0);
        player.Send(new GetHeroListReq());
        for (int i = 0; i < 2; i++)
        {
            player.Send(One(NormalPool, Free));
            player.Pass(600);
        }

        player.AssertRefused(One(NormalPool, Free), ErrCodeHeroNoFreeHeroLotteryTimes);

        player.Player.Progress.Era = 1;
        player.Player.Raise(new EraReached(1));
        Assert.Equal((1, 3), FreeDraws(player.Player.HeroDraws.Normal));

        player.Pass((DayTasks.MidnightAfter(player.Player.Now) - player.Player.Now).TotalSeconds);
        Assert.Equal((3, 3), FreeDraws(player.Got<LotteryNtf>().normal));
        player.Pass(24 * 3600);
        Assert.Equal((3, 3), FreeDraws(player.Got<LotteryNtf>().normal));

        static (int, int) FreeDraws(Lottery lottery) => (lottery.freeTimes, lottery.maxTimes);
    }

    [Fact]
    public void Repeating_a_day_after_travelling_west_brings_no_free_draws()
    {
        const int today = 20;
        var draws = new HeroDraws().ForDay(today, freeDraws: 2);
        draws.UseFreeDraw(NormalPool, now: 0);

        Assert.Equal(1, draws.ForDay(today - 1, freeDraws: 2).Normal.freeTimes);
        Assert.Equal(2, draws.ForDay(today, freeDraws: 2).Normal.freeTimes);
    }

    [Fact]
    public void Luck_points_buy_the_chosen_hero()
    {
        var player = WithTickets(30);
        for (int i = 0; i < 2; i++) player.Send(Ten(NormalPool));
        player.AssertRefused(new HeroLotteryChooseReq { ID = 2 }, ErrCodeLotteryChooseNotEnough);

        player.Send(Ten(NormalPool));
        player.AssertRefused(new HeroLotteryChooseReq { ID = 7 }, ErrCodeLotteryChooseNoCfg);
        Assert.Equal(0, player.Ask(new HeroLotteryChooseReq { ID = 2 }).LeftScore);
        Assert.Equal(player.Player.Tables.Get<CTavernBox>(2).Award[0].Id, player.Player.Heroes.All.Last().cfgId);
    }

    static TestPlayer WithTickets(int count)
    {
        var player = TestPlayer.New().Reach(12);
        player.Grant(Amount.Item(CfgConst.NormalTicketId, count), Amount.Item(CfgConst.AdvancedTicketId, count));
        return player;
    }

    static void RemoveHeroes(TestPlayer player)
    {
        foreach (var hero in player.Player.Heroes.All.ToList()) player.Player.Heroes.Remove(hero.heroId);
    }

    static HeroLotteryReq One(int pool, int cost) => new() { lotteryId = pool, Times = 1, costType = cost };
    static HeroLotteryReq Ten(int pool) => new() { lotteryId = pool, Times = 10, costType = Ticket };
}
