using static cspb.ArenaBattleTp;
using static cspb.ArenaChallengerTp;

namespace LocalServer.Tests;

public class ArenaTests
{
    const int Key = 20010004, Ticket = 20010003, Medal = 11151010;
    const int Day = 86400;

    [Fact]
    public void Winning_stage_20_opens_the_arena_and_its_season_is_running()
    {
        var player = TestPlayer.New();
        player.Player.Progress.Stage = 20;
        player.Player.Techs.Levels[Cfg.TechType.Castle] = 10;
        player.Send(new AdventureStageFinishReq { process = new AdventureProcess { curStage = 20, pass = true } });

        var season = player.Got<ArenaDataNtf>();
        Assert.InRange(season.endStamp - player.Player.NowSeconds, 5 * Day, 7 * Day);

        var table = player.Ask(new RankListReq { key = new RankKey { typ = RankTypePlayerArena } });
        Assert.Equal((101, 0), (table.rankList.Count, table.selfRank.score));
        Assert.True(table.rankList[9].score > 0);
    }

    [Fact]
    public void The_second_win_opens_the_chest()
    {
        var player = Contestant();

        var first = player.Fight(ACT_WEAK, win: true);
        var second = player.Fight(ACT_WEAK, win: true);

        Assert.Equal((2, 20, 20, 0), (first.keyNum, first.score, first.changeScore, first.rewards.Count));
        Assert.Equal((2, 40, 40), (second.keyNum, second.score, second.highHistory));
        Assert.True(first.changeRank > 0);
        Assert.NotEmpty(second.rewards);
        Assert.Equal(0, player.Player.Assets["item", Key]);
    }

    [Theory]
    [InlineData(1, 0)]
    [InlineData(5, 1)]
    public void A_fight_that_never_began_is_charged_once_and_refunded_when_abandoned(int fightsUsed, int tickets)
    {
        var player = Contestant();
        player.Fight(ACT_WEAK, win: true);
        player.Player.Arena.FreeFightsUsed = fightsUsed;
        player.Player.Assets["item", Ticket] = tickets;
        var request = player.Challenge(ACT_STRONGER);
        player.Send(request);
        Assert.Equal((ErrCodeSuccess, 0), (player.Got<ArenaChallengeAck>().err, (int)player.Player.Assets["item", Ticket]));

        player.LogIn();

        Assert.Equal((20, fightsUsed, tickets), (
            player.Player.Arena.Score, player.Player.Arena.FreeFightsUsed, (int)player.Player.Assets["item", Ticket]));
    }

    [Fact]
    public void A_ticket_for_a_fight_that_never_began_is_refunded_after_the_season()
    {
        var player = Contestant();
        player.Player.Arena.FreeFightsUsed = 5;
        player.Player.Assets["item", Ticket] = 1;
        player.Challenge(ACT_WEAK);

        player = player.Restart(8 * Day);

        Assert.Equal(1, player.Player.Assets["item", Ticket]);
    }

    [Fact]
    public void A_fight_that_was_left_ends_with_its_season()
    {
        var player = Contestant();
        player.Challenge(ACT_WEAK);
        player.Send(new ArenaFightBeginsReq());

        player = player.Restart(7 * Day);
        player.Pass(60);

        Assert.False(player.Player.Arena.HasFought);
    }

    [Theory]
    [InlineData(null, 10, ABT_ChanllengeFailed)]
    [InlineData(true, 50, ABT_ChanllengeSuccess)] // after a restart, the client reports the result it couldn't send before
    public void A_fight_that_was_left_is_lost_unless_it_is_reported_soon(bool? reported, int score, ArenaBattleTp record)
    {
        var player = Contestant();
        player.Fight(ACT_WEAK, win: true);
        player.Challenge(ACT_STRONGER);
        player.Send(new ArenaFightBeginsReq());

        player.LogIn();
        if (reported is { } win) player.Send(new ArenaChallengeOverReq { win = win });
        player.Pass(60);

        Assert.Equal((score, record), (player.Player.Arena.Score, player.Player.Arena.Records[^1].tp));
    }

    [Fact]
    public void A_fight_that_was_left_ends_a_minute_later_however_late_the_player_comes_back()
    {
        var player = Contestant();
        player.Challenge(ACT_WEAK);
        player.Send(new ArenaFightBeginsReq());
        player.LogIn();
        long end = player.Player.NowSeconds + 60;

        player = player.Restart(Day / 2);

        Assert.Equal(end, Assert.Single(player.Player.Arena.Records, record => record.tp == ABT_ChanllengeFailed).Ts);
    }

    [Fact]
    public void The_next_fight_after_a_late_report_can_still_be_won()
    {
        var player = Contestant();
        player.Challenge(ACT_STRONGER);
        player.Send(new ArenaFightBeginsReq());
        player.LogIn();
        player.Send(new ArenaChallengeOverReq { win = true });

        player.Challenge(ACT_WEAK);
        player.Send(new ArenaFightBeginsReq());
        player.Pass(60);

        Assert.Equal(ErrCodeSuccess, player.Ask(new ArenaChallengeOverReq { win = true }).err);
    }

    [Theory]
    [InlineData(false, 0, 0, ErrCodeArenaChallengers)] // the opponent isn't on offer
    [InlineData(true, 0, 0, ErrCodeArenaChallengers)] // no defeat to avenge
    [InlineData(false, 5, 0, ErrCodeArenaTimesOrItem)]
    [InlineData(false, 5, 1, ErrCodeSuccess)]
    public void Only_a_valid_challenge_with_a_fight_left_changes_anything(bool revenge, int fightsUsed, int tickets, ErrCode expected)
    {
        var player = Contestant();
        var offer = player.Ask(new ArenaRefreshChallengerReq()).list;
        player.Player.Arena.FreeFightsUsed = fightsUsed;
        player.Player.Assets["item", Ticket] = tickets;
        string before = player.SavedState();

        bool isOnOffer = fightsUsed > 0;
        var answer = player.Ask(new ArenaChallengeReq { targetId = isOnOffer ? offer[0].rid : 1_000_001, revenge = revenge });

        Assert.Equal(expected, answer.err);
        Assert.Equal(expected == ErrCodeSuccess, before != player.SavedState());
        Assert.Equal(0, player.Player.Assets["item", Ticket]);
    }

    [Fact]
    public void Each_defeat_by_a_nightly_attacker_allows_one_revenge()
    {
        var player = Contestant();

        // A single soldier can't defend against any attacker.
        player.Player.Board(BattleformationTp.BftDefense);
        long last = player.Player.Camp.DefenseCells.First(unit => unit > 0);
        Array.Clear(player.Player.Camp.DefenseCells);
        player.Player.Camp.DefenseCells[24] = last;
        player.Pass(Day);

        var lost = player.Player.Arena.Records.FindAll(record => record.tp == ABT_DefendFailed);
        Assert.InRange(lost.Count, 2, 4);
        Assert.All(lost, record => Assert.False(record.Clicked));

        var attacker = lost[0].Target;
        var defence = player.Ask(new ArenaDefenseFormationReq { id = attacker });
        Assert.Contains(defence.pos, unit => unit > 0);
        var revenge = new ArenaChallengeReq { targetId = attacker, revenge = true };
        Assert.Equal(ErrCodeSuccess, player.Ask(revenge).err);
        Assert.Equal(3, player.Ask(new ArenaChallengeOverReq { win = true }).keyNum);
        Assert.Equal(ErrCodeArenaRevengeTimes, player.Ask(revenge).err);

        player.Feature<ArenaFeature>().RecordDefence(
            player.Player, player.Feature<PeopleFeature>().FindPerson(attacker)!, isWon: false, player.Player.Now);
        Assert.Empty(player.Got<ArenaDataNtf>().revenge);
        Assert.Equal(ErrCodeSuccess, player.Ask(revenge).err);
    }

    [Fact]
    public void A_season_ends_with_its_prizes_and_after_an_hour_the_next_one_begins()
    {
        var player = Contestant();
        player.Fight(ACT_STRONGER, win: true);
        int lettersBefore = player.Player.Mailbox.Letters.Count;
        var end = DateTimeOffset.FromUnixTimeSeconds(player.LogIn().Got<ArenaDataNtf>().endStamp);

        player.Pass((end - player.World.Now).TotalSeconds + 60);
        int days = player.Letters(17111701).Count();
        int tasks = player.Letters(EventFeature.UnclaimedLetter).Count();
        Assert.Equal((6, 1), (days, player.Player.Mailbox.Letters.Count - lettersBefore - days - tasks));
        Assert.Equal(ErrCodeConditionFailed, player.Ask(new ArenaChallengeReq()).err);

        player.Pass(3600);
        var next = player.Got<ArenaDataNtf>();
        Assert.Equal((0, 0), (next.score, next.battleRecords.Count));
        Assert.Equal(7 * Day - 3600, next.endStamp - player.Player.NowSeconds, tolerance: 120);

        // Thirty points had unlocked a reward that the player didn't claim.
        var rest = player.Letters(EventFeature.UnclaimedLetter).Single(letter => letter.title.headline.args[0].strv == "City_name_arena");
        Assert.Contains(rest.content.items, item => item.reward?.attachment is [_, ..]);

        // Without points, the player isn't on the podium even though no player has any.
        var table = player.Ask(new RankListReq { key = new RankKey { typ = RankTypePlayerArena } });
        Assert.Equal((0, 101), (table.selfRank.score, table.selfRank.place));
        player.Fight(ACT_WEAK, win: true);
    }

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 0)]
    public void A_rank_won_only_by_defending_is_rewarded_if_the_player_came_that_season(bool hasCome, int letters)
    {
        var player = Contestant();
        if (!hasCome) player.Player.AllianceLife.LastSeen = 0;
        double untilMidnight = (player.Player.EndOfDay - player.Player.Now).TotalSeconds;
        player.Pass(untilMidnight - 1);
        player.Feature<ArenaFeature>().RecordDefence(
            player.Player, player.Feature<PeopleFeature>().FindPerson(1_000_100)!, isWon: true, player.Player.Now);
        var own = player.Ask(new RankListReq { key = new RankKey { typ = RankTypePlayerArena } }).selfRank;

        if (!hasCome) player.Player.Session = null;
        player.Pass(2);

        var prizes = player.Letters(17111701).Select(letter => letter.title.headline.args[0].i32v);
        Assert.Equal(Enumerable.Repeat(own.place, letters), prizes);
    }

    [Fact]
    public void After_a_month_away_the_current_season_runs_and_only_the_first_one_sent_letters()
    {
        var player = Contestant();
        player.Fight(ACT_STRONGER, win: true);

        player.Restart(30 * Day);

        Assert.InRange(player.Got<ArenaDataNtf>().endStamp - player.Player.NowSeconds, 1, 7 * Day);
        Assert.Equal(7, player.Player.Mailbox.Letters.Count(letter => letter.title.mailCfgID is 17111701 or 17111702));
    }

    [Fact]
    public void Two_players_fight_and_the_loser_takes_revenge()
    {
        var player = Contestant();
        var other = Contestant(player.Another());
        var offer = player.Ask(new ArenaRefreshChallengerReq()).list;
        int index = offer.FindIndex(one => one.rid == other.Id);
        Assert.Equal(other.Player.Camp.DefenseCells, offer[index].pos);

        player.Send(new ArenaChallengeReq { targetId = other.Id, index = (uint)index });
        player.Send(new ArenaChallengeOverReq { win = true });

        var record = other.Received.OfType<ArenaDataNtf>().Last().battleRecords.Single();
        Assert.Equal(player.Id, record.Target);
        Assert.Equal(ABT_DefendFailed, record.tp);
        Assert.False(record.isRobot);
        Assert.Equal(ErrCodeSuccess, other.Ask(new ArenaChallengeReq { targetId = player.Id, revenge = true }).err);
    }

    [Fact]
    public void Three_opponents_are_offered_even_if_the_neighbours_nearby_look_alike()
    {
        var player = Contestant();
        var near = player.Feature<ArenaOfferFeature>().NeighboursNear(player.Player);
        var looks = near.GroupBy(neighbour => player.World.Tables.Get<CR8Hero>(neighbour.Head.heroID).MutexId);

        // The last opponents aren't offered again. Without these, only two different heroes are left.
        var last = looks.OrderByDescending(alike => alike.Count()).Skip(2).SelectMany(alike => alike);
        player.Player.Arena.Offer = [.. last.Select(neighbour => new ArenaChallenger { rid = neighbour.Id })];

        var offer = player.Ask(new ArenaRefreshChallengerReq()).list;

        Assert.Equal(3, offer.DistinctBy(opponent => opponent.rid).Count());
    }

    [Theory]
    [InlineData(21, 8, 60_000, 9_000)]
    [InlineData(40, 12, 1_600_000, 330_000)]
    [InlineData(60, 16, 24_000_000, 6_000_000)]
    public void A_defending_army_has_the_wanted_strength_and_uses_only_unlocked_soldiers(int stage, int castle, long soldiers, long heroes)
    {
        var player = TestPlayer.New();
        var armies = player.Feature<ArenaArmyFeature>();
        var wanted = new ArmyStrength(soldiers, heroes);
        List<double> shares = [];
        foreach (var neighbour in player.Feature<NeighbourFeature>().All)
        {
            var army = armies.Of(neighbour, wanted, stage, castle);
            shares.Add(armies.StrengthOf(army).Total / (double)wanted.Total);

            Assert.Equal(army.Heroes.Keys, army.Cells.Where(Board.IsHero).Order());
            var known = player.World.Tables.DrawKinds(stage).Card1.Select(id => id / 1000);
            Assert.All(army.Cells.Index().Where(cell => Board.IsSoldier(cell.Item)), cell =>
            {
                Assert.Contains((int)cell.Item / 1000, known);
                Assert.True(
                    player.World.Tables.IsCellOpen(cell.Index / 7, cell.Index % 7, stage, player.World.Tables.EraOfStage(stage)));
            });
        }

        Assert.Equal(1, shares.Average(), tolerance: .02);
        Assert.All(shares, share => Assert.Equal(1, share, tolerance: .08));
        Assert.True(player.Feature<NeighbourFeature>().All.Select(one => string.Join(',', armies.Of(one, wanted, stage, castle).Cells))
            .Distinct().Count() > 250);
    }

    [Fact]
    public void Points_are_rewarded_once_and_medals_buy_items_up_to_the_limit()
    {
        var player = Contestant();
        player.Fight(ACT_WEAK, win: true);

        var claim = new ArenaGetScoreRewardReq { index = 1 };
        Assert.Equal(ErrCodeSuccess, player.Ask(claim).err);
        Assert.Equal(ErrCodeArenaPointRewards, player.Ask(claim).err);
        Assert.Equal(ErrCodeArenaPointRewards, player.Ask(new ArenaGetScoreRewardReq { index = 2 }).err);
        Assert.Equal((50, 1), (player.Player.Assets["vm", Medal], player.Player.Assets["item", Ticket]));

        const int tickets = 5;
        player.Player.Assets["vm", Medal] = 1000;
        Assert.Equal((ErrCodeSuccess, 3), Buy(3));
        Assert.Equal((ErrCodeShopBuyLimitErr, 3), Buy(3));
        Assert.Equal((ErrCodeSuccess, 5), Buy(2));
        Assert.Equal((800, 6), (player.Player.Assets["vm", Medal], player.Player.Assets["item", Ticket]));

        (ErrCode, int) Buy(uint count)
        {
            var answer = player.Ask(new ArenaShopBuyReq { cfgID = tickets, num = count });
            return (answer.err, answer.itemNum);
        }
    }

    /// <summary>Returns a player at stage 21 with an army for the arena.</summary>
    static TestPlayer Contestant(TestPlayer? stranger = null)
    {
        var player = stranger?.LogIn() ?? TestPlayer.New();
        player.Player.Progress.Stage = 21;
        player.Grant(new Amount(Amount.SoldierCard, 102007, 6), new Amount(Amount.SoldierCard, 101007, 6));
        return player.LogIn();
    }
}

static class ArenaRequests
{
    extension(TestPlayer player)
    {
        /// <summary>Fights one of the three opponents on offer.</summary>
        public ArenaChallengeOverAck Fight(ArenaChallengerTp kind, bool win)
        {
            player.Challenge(kind);
            return player.Ask(new ArenaChallengeOverReq { win = win });
        }

        public ArenaChallengeReq Challenge(ArenaChallengerTp kind)
        {
            var offer = player.Ask(new ArenaRefreshChallengerReq()).list;
            var request = new ArenaChallengeReq { targetId = offer[(int)kind].rid, index = (uint)kind };
            Assert.Equal(ErrCodeSuccess, player.Ask(request).err);
            return request;
        }
    }
}
