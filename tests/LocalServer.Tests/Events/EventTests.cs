using Cfg;

namespace LocalServer.Tests;

public class EventTests
{
    const double Day = 86_400;
    const int PersonalSchedule = 1, LastStage = 61, PilotHero = 1005011, Token = 5000002, UnclaimedLetter = 17111651, RankLetter = 17111652;

    [Fact]
    public void In_sixty_days_exactly_one_large_event_runs_at_any_time_and_none_is_cut_short()
    {
        var player = At(LastStage);
        Dictionary<long, int> seen = [];

        for (int day = 0; day < 60; day++)
        {
            var run = Assert.Single(Today(player), run => run.Row.TriggerType != PersonalSchedule);
            seen[run.Id] = seen.GetValueOrDefault(run.Id) + 1;
            player.Pass(Day);
        }

        var inCycle = player.World.Tables.All<CActvOnline>()
            .Where(row => row.TriggerType != PersonalSchedule && row.Type != (int)EventKind.ThroneWar).Select(row => row.Id);
        Assert.Equal(inCycle.Order(), seen.Keys.Select(EventRun.RowOf).Distinct().Order());
        Assert.All(seen.SkipLast(1), run =>
            Assert.Equal(int.Parse(player.World.Tables.Get<CActvOnline>(EventRun.RowOf(run.Key)).Duration), run.Value));
    }

    [Fact]
    public void After_a_month_away_the_calendar_is_the_same_for_all_players()
    {
        var player = At(LastStage);
        var expected = player.Feature<EventCalendarFeature>().EventsOn(player.Player, player.Player.Day + 40)
            .Where(run => run.Row.TriggerType != PersonalSchedule).ToList();

        player.Restart(40 * Day);
        var other = player.Another().LogIn();
        other.Player.Progress.Stage = LastStage;

        Assert.Equal(expected, Today(player).Where(run => run.Row.TriggerType != PersonalSchedule));
        Assert.Equal(expected, Today(other).Where(run => run.Row.TriggerType != PersonalSchedule));
    }

    [Theory]
    [InlineData(16, "")]
    [InlineData(17, "SignIn")]
    [InlineData(19, "SignIn DailyTasks")]
    [InlineData(25, "SignIn StageRanking DailyTasks")]
    [InlineData(27, "SignIn StageRanking BattlePass DailyTasks")]
    [InlineData(30, "SignIn StageRanking BattlePass KingsRoad DailyTasks")]
    public void Each_event_unlocks_at_its_own_stage(int stage, string expected) =>
        Assert.Equal(expected, string.Join(" ", Today(At(stage)).Select(run => run.Kind)));

    [Fact]
    public void Every_event_refers_to_content_of_its_kind()
    {
        var tables = TestTables.Shipped();
        Dictionary<EventKind, IEnumerable<int>> content = new()
        {
            [EventKind.SignIn] = tables.All<CActvLogin>().Select(row => row.ContentId),
            [EventKind.Commander] = tables.All<CActvCommanderStage>().Select(row => row.ContentId),
            [EventKind.KingsRoad] = tables.All<CActvKingRoadStage>().Select(row => row.ContentId),
            [EventKind.Recharge] = tables.All<CActvCumulativeRecharge>().Select(row => row.ContentID),
            [EventKind.BattlePass] = tables.All<CActvBattlePassSection>().Select(row => row.ContentId),
            [EventKind.Exchange] = tables.All<CActvExchange>().Select(row => row.ContentId),
            [EventKind.DailyTasks] = tables.All<CActvQuest>().Select(row => row.ContentId),
            [EventKind.Wheel] = tables.All<CActvWheelofFortune>().Select(row => row.ContentId),
        };

        var events = tables.All<CActvOnline>().Where(row => content.ContainsKey((EventKind)row.Type));

        Assert.All(events, row => Assert.Contains(row.ContentId, content[(EventKind)row.Type]));
    }

    [Fact]
    public void A_spin_of_the_wheel_is_worth_its_price_in_the_item_store()
    {
        var tables = TestTables.Shipped();
        var fields = tables.All<CActvWheelofFortune>();

        double worth = fields.Sum(field => field.Probability * field.Reward.Max(prize => Worth(prize)))
            / fields.Sum(field => field.Probability);

        Assert.Equal(Game.Config.MetaConfig.Wheel_of_Fortune_Use[0].Val, worth, 3.0);

        double Worth(Amount prize) => prize.Val * (
            prize.Id == CfgConst.DiamondId ? 1
            : tables.All<CItemStore>().FirstOrDefault(row => row.ItemId.Id == prize.Id) is { } offer ? offer.CostAsset[0].Val
            : tables.Get<CItem>(prize.Id).Value);
    }

    [Fact]
    public void The_sign_in_event_unlocks_a_gift_a_day_and_pays_each_once()
    {
        var player = At(17);
        long signIn = Only(player, EventKind.SignIn).Id;

        Assert.NotEmpty(player.Ask(new ActvSignInReq { actvID = signIn, day = 1 }).awards);
        Assert.Equal([true], player.Got<ActvLoginNtf>().rewards.Values);
        AssertRefused(player, new ActvSignInReq { actvID = signIn, day = 1 }, ErrCodeQuestCanNotAward);
        AssertRefused(player, new ActvSignInReq { actvID = signIn, day = 2 }, ErrCodeQuestCanNotAward);
        Assert.Single(player.Received.OfType<ActvLoginNtf>()); // makes the hidden button reappear

        player.Pass(Day);
        player.Send(new ActvSignInReq { actvID = signIn, day = 2 });
        Assert.Equal(1, player.Player.Heroes.All.Single(hero => hero.cfgId == PilotHero).level);

        // Two days with the computer asleep count as one login.
        player.Pass(2 * Day);
        Assert.Equal(3, Days());

        // A missed month doesn't reset the count.
        player.Restart(33 * Day);
        Assert.Equal(4, Days());

        int Days() => player.Ask<ActvLoginNtf>(new ActvInfoReq { actvID = signIn }).loginDays;
    }

    [Fact]
    public void The_sign_in_tab_disappears_once_all_gifts_are_claimed()
    {
        var player = At(17);
        long signIn = Only(player, EventKind.SignIn).Id;
        for (int day = 1; day <= 7; day++)
        {
            Assert.Single(player.Ask<ActvListNtf>(new ActvListReq()).actvs);
            player.Send(new ActvSignInReq { actvID = signIn, day = day });
            player.Pass(Day);
        }

        Assert.Empty(player.Ask<ActvListNtf>(new ActvListReq()).actvs);
        Assert.DoesNotContain(player.Ask(new ActvCalendarReq()).actvs, actv => actv.actvID == signIn);
    }

    /// <summary>As with the sign-in gifts, whose event used to end after two weeks.</summary>
    [Fact]
    public void An_event_that_has_ended_doesnt_restart_when_its_duration_is_extended()
    {
        var player = At(17);
        player.Player.Events.Runs.Remove(Only(player, EventKind.SignIn).Id);

        player.Restart(22 * Day);

        Assert.Empty(player.Ask<ActvListNtf>(new ActvListReq()).actvs);
    }

    [Fact]
    public void Unclaimed_event_rewards_arrive_by_letter()
    {
        var player = At(17);
        string name = Only(player, EventKind.SignIn).Row.LcTitle;
        player.Pass(Day);

        player.Restart(50 * Day);

        Assert.Empty(Today(player).Where(run => run.Kind == EventKind.SignIn));
        var letter = Assert.Single(player.Player.Mailbox.Letters, IsSignInLetter);
        Assert.DoesNotContain(player.Player.Heroes.All, hero => hero.cfgId == PilotHero);
        player.Send(new GetAttachmentReq { mailID = letter.mailID });
        Assert.Equal(1, player.Player.Heroes.All.Single(hero => hero.cfgId == PilotHero).level);
        player.Restart(Day);
        Assert.Single(player.Player.Mailbox.Letters, IsSignInLetter);

        bool IsSignInLetter(Mail letter) =>
            letter.title is { mailCfgID: UnclaimedLetter, headline.args: [var about] } && about.strv == name;
    }

    [Fact]
    public void A_later_day_has_another_event_and_the_prizes_of_the_last_one()
    {
        var player = At(25);
        player.Player.Raise(new DeedDone(Deed.StagesWon, 3));
        long end = Only(player, EventKind.StageRanking).Close.ToUnixTimeMilliseconds();

        player.Restart(8 * Day);
        Only(player, EventKind.Wheel);
        Assert.Equal(end, Assert.Single(Letters(), letter => letter.title.mailCfgID == RankLetter).createdAt);

        player.Restart(2 * Day);
        Only(player, EventKind.Commander);
        player.Player.Raise(new DeedDone(Deed.Monsters, 30));

        player.Restart(6 * Day);
        Only(player, EventKind.Exchange);
        Assert.Equal(2, Letters().Count(letter => letter.title.mailCfgID == RankLetter));

        List<Mail> Letters() => player.Player.Mailbox.Letters;
    }

    [Fact]
    public void A_repeated_event_starts_from_zero()
    {
        var player = At(33);
        player.Player.Raise(new DeedDone(Deed.Marches, 2));
        Assert.Equal(2, Marches());

        player.Pass(Day);
        Assert.Equal(0, Marches());
        player.Player.Raise(new DeedDone(Deed.Marches, 2));

        player.Pass(27 * Day);
        Assert.Equal((0, 1), (Marches(), Only(player, EventKind.DailyTasks).Number));

        long Marches() => player.Ask<ActvTmplQuestNtf>(new ActvInfoReq { actvID = Only(player, EventKind.DailyTasks).Id })
            .aq.Single(task => task.questType == (int)Deed.Marches).cnt;
    }

    [Fact]
    public void A_spin_lands_on_its_prize_and_is_paid_once_if_its_request_arrives_twice()
    {
        var player = At(25);
        player.Pass(7 * Day);
        long wheel = Only(player, EventKind.Wheel).Id;
        var spin = new ActvLuckyWheelLotteryReq { actvID = wheel };

        AssertRefused(player, spin, ErrCodeActvLuckyWheelStageCanNotLottery);
        foreach (int field in (int[])[4, 10])
            player.Send(new ActvLuckyWheelChangeAwardReq { actvID = wheel, cfgID = field, index = 1 });

        player.Pass(1);
        var answer = player.Ask(spin);
        Assert.False(answer.firstFree);
        Assert.Equal(1, answer.totalCount);
        Assert.Equal(1, answer.grid.Single().hitCount);
        Assert.NotEmpty(answer.rewards);

        player.Send(spin);
        Assert.Empty(player.Received.OfType<ActvLuckyWheelLotteryAck>());
        player.Pass(1);
        AssertRefused(player, spin, ErrCodeAssetCountGold);

        player.Grant(Amount.Diamonds(1000));
        player.Pass(1);
        Assert.Equal(5, player.Ask(new ActvLuckyWheelLotteryReq { actvID = wheel, repeatedLottery = true }).grid.Count);
        Assert.Equal(6, player.Ask<ActvLuckyWheelNtf>(new ActvInfoReq { actvID = wheel }).data.gridMap.Sum(field => field.hitCount));
    }

    [Fact]
    public void The_wheel_is_refilled_free_each_day_and_for_diamonds_before_that()
    {
        var player = At(25);
        player.Pass(7 * Day);
        var fill = new ActvLuckyWheelManualRefreshReq { actvID = Only(player, EventKind.Wheel).Id };
        player.Pass(60);
        player.Player.Wheels.Runs[fill.actvID].Hits[4] = 1;
        AssertRefused(player, fill, ErrCodeAssetCountGold);

        player.Pass(Day);
        player.Grant(Amount.Diamonds(5000));
        Assert.True(player.Ask(fill).data.nextRefreshTimestamp > player.Player.NowMilliseconds);

        // The client may have sent a second request before it received the first answer.
        player.Send(fill);
        Assert.True(player.Player.Assets.Diamonds >= 5000);

        // The player may have opened the confirmation before midnight, and only agree now.
        player.Pass(60);
        player.Send(fill);
        Assert.True(player.Player.Assets.Diamonds >= 5000);
    }

    /// <summary>The client goes by its own clock, which may be ahead of the server's.</summary>
    [Fact]
    public void A_request_for_the_next_days_free_refill_just_before_midnight_costs_nothing()
    {
        var player = At(25);
        player.Pass(7 * Day);
        var fill = new ActvLuckyWheelManualRefreshReq { actvID = Only(player, EventKind.Wheel).Id };
        player.Grant(Amount.Diamonds(5000));
        long before = player.Player.Assets.Diamonds;

        player.Pass((player.Player.EndOfDay - player.Player.Now).TotalSeconds - .5);
        player.Send(fill);
        player.Pass(1);
        player.Send(fill);

        Assert.Equal(before, player.Player.Assets.Diamonds);
        Assert.True(player.Got<ActvLuckyWheelManualRefreshAck>().data.nextRefreshTimestamp > player.Player.NowMilliseconds);
    }

    [Fact]
    public void The_stage_race_counts_stages_won_during_it()
    {
        var player = At(55);
        long race = Only(player, EventKind.StageRanking).Id;
        player.Pass(3 * Day);
        var standing = Ranking();
        Assert.Equal((0, 0L), (standing.selfPos, standing.selfScore));
        Assert.True(standing.items.DistinctBy(place => place.score).Count() > 10);
        Assert.All(standing.items, place => Assert.True(place.score < StageOf(place.ID)));

        for (int stage = 55; stage < 60; stage++) player.Player.Raise(new StageWon(stage));

        standing = Ranking();
        Assert.Equal(5, standing.selfScore);
        Assert.InRange(standing.selfPos, 1, 300);

        ActvTmplRankNtf Ranking() => player.Ask<ActvTmplRankNtf>(new ActvInfoReq { actvID = race });
        int StageOf(long id) => player.Feature<NeighbourFeature>().Find(id)!.StageAt(player.World.Now);
    }

    [Fact]
    public void Tokens_buy_goods_up_to_their_limit_and_vanish_with_the_exchange()
    {
        var player = At(25);
        player.Pass(16 * Day);
        player.Grant(Amount.Item(Token, 100));
        var offer = player.World.Tables.All<CActvExchange>().First();
        var exchange = new ActvExchangeReq { actvID = Only(player, EventKind.Exchange).Id, exchangeCfgID = offer.Id, times = 1 };

        Assert.NotEmpty(player.Ask(exchange).awards);
        player.Send(exchange);
        Assert.Empty(player.Received.OfType<ActvExchangeAck>());
        Assert.Equal(100 - offer.Needitem[0].Val, player.Player.Assets["item", Token]);

        player.Pass(1);
        exchange.times = offer.Limit;
        AssertRefused(player, exchange, ErrCodeShopBuyLimitErr);

        player.Pass(3 * Day);
        Assert.Equal(0, player.Player.Assets["item", Token]);
    }

    [Fact]
    public void The_battle_pass_pays_reached_levels_and_its_paid_side_once_unlocked()
    {
        var player = At(27);
        long pass = Only(player, EventKind.BattlePass).Id;
        int steps = player.Ask<ActvTmplBatpassNtf>(new ActvInfoReq { actvID = pass }).PL.Count;
        Assert.NotEmpty(player.Ask(new ActvBatpassRewardReq { actvID = pass, cfgID = 1, isFree = true }).rewards);
        AssertRefused(player, new ActvBatpassRewardReq { actvID = pass, cfgID = 1, isFree = false }, ErrCodeQuestCanNotAward);

        player.Grant(Amount.Diamonds(500));
        player.Send(new ActvUnlockPurchaseReq { actvID = pass });
        player.Send(new ActvBatpassRewardsReq { actvID = pass });

        var state = player.Got<ActvTmplBatpassNtf>();
        Assert.Equal(steps, state.PL.Count(step => step is { isFreeReward: true, isPurReward: true }));
        Assert.Equal(Only(player, EventKind.BattlePass).End.ToUnixTimeSeconds(), player.Player.Describe().unifyInfo.BPInvalidTime);
    }

    /// <summary>Auto-fights continue while the player is looking at the pass.</summary>
    [Fact]
    public void The_battle_pass_shows_each_won_stage_even_if_it_unlocks_no_reward()
    {
        var player = At(27);
        player.Received.Clear();

        player.Player.Progress.Stage++;
        player.Player.Raise(new StageWon(27));

        Assert.Equal(27, player.Got<ActvTmplBatpassNtf>().passStage);
    }

    [Fact]
    public void The_second_battle_pass_starts_from_zero_and_has_its_own_text()
    {
        var player = At(40);
        string first = PassDescription();

        player.Pass(28 * Day);

        Assert.NotEqual(first, PassDescription());
        Assert.Empty(player.Ask<ActvTmplBatpassNtf>(new ActvInfoReq { actvID = Only(player, EventKind.BattlePass).Id }).PL);

        string PassDescription() => player.Ask<ActvListNtf>(new ActvListReq()).actvs
            .Single(actv => actv.actvTyp == (int)EventKind.BattlePass).clientInfo.lcBannerDesc;
    }

    [Fact]
    public void An_event_that_restarts_every_second_day_is_one_bar_in_the_weekly_calendar()
    {
        var player = At(40);
        player.Player.Techs.Levels[TechType.Castle] = 20;
        var wars = player.Ask(new ActvCalendarReq()).actvs.Where(actv => actv.actvTyp == (int)EventKind.ThroneWar);
        Assert.True(Assert.Single(wars).closeTs - player.Player.NowMilliseconds > 6 * Day * 1000);
    }

    [Fact]
    public void Half_an_hour_a_day_opens_the_chest_of_the_kings_road()
    {
        var player = At(30);
        long road = Only(player, EventKind.KingsRoad).Id;
        for (int day = 1; day <= 5; day++)
        {
            foreach (var (deed, times) in HalfHourOfDeeds) player.Player.Raise(new DeedDone(deed, times));
            foreach (var task in player.Ask<ActvTmplCalendarNtf>(new ActvInfoReq { actvID = road }).cq.Where(task =>
                task.state == QuestStateFinish))
                player.Send(new ActvCalQuestRewardReq { actvID = road, questID = task.cfgID });
            player.Pass(Day);
        }

        Assert.NotEmpty(player.Ask(new ActvCalChestRewardReq { actvID = road }).rewards);
        AssertRefused(player, new ActvCalChestRewardReq { actvID = road }, ErrCodeQuestCanNotAward);
    }

    [Fact]
    public void The_kings_road_asks_for_no_research_when_nothing_is_left()
    {
        var player = At(61);
        player.Feature<TechFeature>().SetLevels(player.Player, (_, _) => int.MaxValue);
        var research = TestTables.Shipped().All<CActvKingRoadQuest>()
            .Where(row => row.Params is [(int)Deed.Research]).Select(row => row.Id);

        var tasks = player.Ask<ActvTmplCalendarNtf>(new ActvInfoReq { actvID = Only(player, EventKind.KingsRoad).Id }).cq;

        Assert.Equal([QuestStateFinish], tasks.Where(task => research.Contains(task.cfgID)).Select(task => task.state).Distinct());
    }

    [Fact]
    public void In_a_race_points_bring_prizes_and_a_rank_among_the_neighbours()
    {
        var player = At(25);
        player.Pass(10 * Day);
        long race = Only(player, EventKind.Commander).Id;
        player.Player.Raise(new DeedDone(Deed.Monsters, 5));

        var state = player.Ask<ActvTmplCommanderNtf>(new ActvInfoReq { actvID = race });
        Assert.Equal((1, 1000L), (state.stage, state.ss[0].Score));
        Assert.NotEmpty(player.Ask(new ActvComQuestRewardReq { actvID = race, stage = 1, questID = 11 }).rewards);

        var ranking = player.Ask(new ActvRankListReq { actvID = race, stage = 1 });
        Assert.InRange(ranking.selfPos, 1, 300);
        Assert.Equal(100, ranking.items.Count);
        Assert.True(ranking.rankRewards[^1].toRank > player.Feature<NeighbourFeature>().All.Count);
    }

    [Fact]
    public void A_player_looking_at_an_event_is_told_of_progress_made_meanwhile()
    {
        var player = At(25);
        player.Pass(1);
        long won = player.Ask<ActvTmplRankNtf>(new ActvInfoReq { actvID = Only(player, EventKind.StageRanking).Id }).selfScore;
        player.Received.Clear();

        player.Player.Raise(new StageWon(25));
        player.Player.Raise(new DeedDone(Deed.Monsters, 1));

        Assert.Equal(won + 1, player.Got<ActvTmplRankNtf>().selfScore);
        Assert.Equal(1, player.Got<ActvTmplQuestNtf>().aq.Single(task => task.questType == (int)Deed.Monsters).cnt);

        player.Pass(10 * Day);
        player.Player.Raise(new DeedDone(Deed.Monsters, 1));
        player.Received.Clear();
        player.Player.Raise(new DeedDone(Deed.Monsters, 1)); // gives no reward

        Assert.Equal(400, player.Got<ActvTmplCommanderNtf>().ss[0].Score);
    }

    [Fact]
    public void Actions_on_the_day_on_which_the_daily_tasks_event_unlocks_count()
    {
        var player = At(18);
        player.Player.Raise(new DeedDone(Deed.Monsters, 5));
        player.Pass(Day);
        player.Player.Raise(new DeedDone(Deed.Monsters, 1));

        player.Player.Progress.Stage++;
        player.Player.Raise(new StageWon(18));

        Assert.Equal(1, player.Got<ActvTmplQuestNtf>().aq.Single(task => task.questType == (int)Deed.Monsters).cnt);
    }

    [Fact]
    public void Bought_diamonds_unlock_presents()
    {
        var player = At(25);
        player.Pass(19 * Day);
        long event_ = Only(player, EventKind.Recharge).Id;
        AssertRefused(player, new ActvRechargeRewardReq { actvID = event_, cfgID = 1 }, ErrCodeQuestCanNotAward);

        // Twenty diamonds, plus twenty for the first purchase.
        player.Feature<GiftFeature>().Deliver(player.Player, 101001);

        foreach (int step in (int[])[1, 2])
            Assert.NotEmpty(player.Ask(new ActvRechargeRewardReq { actvID = event_, cfgID = step }).rewards);
    }

    [Fact]
    public void The_first_monsters_of_a_day_each_bring_a_gift()
    {
        const int gift = 17111654;
        var player = At(LastStage);
        while (Today(player).All(run => run.Kind != EventKind.Summon)) player.Pass(Day);

        for (int beaten = 0; beaten < 6; beaten++) player.Player.Raise(new DeedDone(Deed.Monsters, 1));

        Assert.Equal(5, player.Letters(gift).Count());
    }

    /// <summary>What a player achieves in little time and without the shop.</summary>
    static IEnumerable<(Deed, int)> HalfHourOfDeeds =>
    [
        (Deed.StagesWon, 3), (Deed.Draws, 20), (Deed.Merges, 18), (Deed.IdleRewards, 2), (Deed.HeroDraws, 1),
        (Deed.Monsters, 2), (Deed.HeroLevels, 3), (Deed.Marches, 3), (Deed.SpeedUps, 1),
    ];

    /// <summary>
    /// Checks that a request is refused at no cost. The answer must still come last, since it re-enables the pressed button.
    /// </summary>
    static void AssertRefused(TestPlayer player, IMessage request, ErrCode expected)
    {
        var before = player.Player.Assets.Kept.ToDictionary(asset => asset, asset => player.Player.Assets[asset.Typ, asset.Id]);
        player.Send(request);

        var answer = player.Received[^1];
        Assert.Equal(
            expected, answer.GetType().GetProperties().Single(property => property.PropertyType == typeof(ErrCode)).GetValue(answer));
        Assert.All(before, asset => Assert.Equal(asset.Value, player.Player.Assets[asset.Key.Typ, asset.Key.Id]));
    }

    static TestPlayer At(int stage)
    {
        var player = TestPlayer.New().Reach(stage);
        player.Player.Raise(new StageWon(stage - 1));
        return player;
    }

    static IEnumerable<EventRun> Today(TestPlayer player) => player.Feature<EventCalendarFeature>().Today(player.Player);

    static EventRun Only(TestPlayer player, EventKind kind) => Assert.Single(Today(player), run => run.Kind == kind);
}
