/*
 * Checks what a player meets during a field visit: hero skills, bonus monsters, priced offers,
 * gifts and the trial hero. The constructor puts the player at stage 30, and most tests then call
 * Visit to open the field. Guests come either through a direct call such as OfferNow or
 * OfferTrial, or by reporting finished levels. The outcome is read from the answers, from the
 * received messages or from the player's state. xUnit creates a new instance for each test case,
 * so the player and its clock start afresh.
 */
namespace LocalServer.Tests;

public class FieldGuestTests
{
    const int Stage = 30, Coins = 102001, Speed = 106001, Season = 107001, Gifts = 108001, GiftReward = 8901, GiftMonsters = 3;
    const int Lamplighter = 1005001, HeroOnLoan = 1005011;

    readonly TestPlayer player = TestPlayer.New();

    public FieldGuestTests() => player.Player.Progress.Stage = Stage;

    Player Me => player.Player;

    [Fact]
    public void The_server_decides_when_a_skill_is_ready_and_a_login_reports_the_remaining_cooldown()
    {
        var hero = Me.Heroes.Add(Lamplighter, Stage);
        int skill = TestTables.Shipped().Get<CR8Hero>(Lamplighter).ActiveSkill;
        int wait = (int)TestTables.Shipped().Get<CR8Skill>(skill).Cd;
        ErrCode Use() => player.Ask(new ReleaseHeroSkillReq { heroId = hero.heroId, skillId = skill }).err;
        Visit();
        Assert.Equal(ErrCodeConditionFailed, Use());

        // Being on a visit isn't enough: the skill was refused until its hero stood in a line-up.
        // The second use fails because the cooldown has begun.
        Me.Lineups.All[0].HeroIds = [hero.heroId];
        Assert.Equal([ErrCodeSuccess, ErrCodeConditionFailed], [Use(), Use()]);
        long used = Me.NowMilliseconds;

        // Two seconds short of the cooldown the skill is still refused. The restart takes one more
        // second, so the cooldown is still running when the hero list is requested.
        player.Pass(wait - 2);
        Assert.Equal(ErrCodeConditionFailed, Use());
        player.Restart(secondsDown: 1);
        player.Send(new GetHeroListReq());
        // The time is that of the accepted use; the refused attempt after it must not have moved
        // it.
        Assert.Equal(used, player.Got<ReleaseHeroSkillAck>().lastReleaseTime);
    }

    [Fact]
    public void One_extra_monster_comes_before_the_third_level_from_the_second_visit_on()
    {
        Visit();
        Assert.Equal(0, CountVisitGuests());
        player.Pass(TimeSpan.FromDays(1).TotalSeconds);
        Visit();
        Assert.Equal(1, CountVisitGuests());
    }

    /// <summary>Every other visit has a trial hero instead, which used to leave out half of the guests.</summary>
    [Fact]
    public void All_guests_come_in_turn_except_a_hero_the_player_already_has()
    {
        Me.Heroes.Add(HeroOnLoan, Stage);
        HashSet<int> seen = [];
        for (int visit = 1; visit <= 9; visit++)
        {
            Visit();
            // Winning the second level of a visit is what can bring an offer here. The order of
            // the offers doesn't matter, because they're gathered in a set and sorted before the
            // comparison.
            player.Send(new AdventureStageFinishReq { process = new() { curStage = Stage + 1, pass = true } });
            seen.UnionWith(player.Received.OfType<AdEventNtf>().Select(offer => offer.CfgId));
        }

        Assert.Equal([Coins, Speed, Season, Gifts], seen.Order());
    }

    /// <summary>
    /// A claim is paid per monster and cut to four: 3 pays three purses, 99 pays four. The same
    /// request is sent twice while one payment is expected, so the second must add nothing.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 3)]
    [InlineData(3, 3, 3)]
    [InlineData(99, 4, 3)]
    [InlineData(99, 4, 4)] // including the boss
    public void Bonus_monsters_pay_once_and_for_no_more_than_appeared(int claimed, int paid, int level)
    {
        Visit();
        player.Feature<FieldOfferFeature>().OfferNow(Me, Coins);
        player.Send(new AdventureStageStartReq { stage = Stage + level });
        long before = Me.Assets.Gold;
        // The purse is that of the level Stage + 3 even when the player stands at Stage + 4, so
        // the boss doesn't raise the pay.
        long purse = TestTables.Shipped().All<CR8Stage>().First(row => row.Refresh == Stage + 3).MonsterGold;

        for (int i = 0; i < 2; i++)
            player.Send(new AdEventEndReq { cfgId = Coins, succ = true, param = claimed });
        Assert.Equal(before + paid * purse, Me.Assets.Gold);
    }

    [Theory]
    [InlineData(FieldOfferFeature.VisitOffer)]
    [InlineData(Coins)]
    public void An_expired_offer_can_only_be_declined(int offer)
    {
        player.Feature<FieldOfferFeature>().OfferNow(Me, offer);
        player.Pass(TimeSpan.FromDays(1).TotalSeconds);

        // Leaving succ out makes it false, which declines the offer.
        Assert.Equal(ErrCodeSuccess, player.Ask(new AdEventEndReq { cfgId = offer }).err);
        player.AssertRefused(new AdEventEndReq { cfgId = offer, succ = true }, ErrCodeConditionFailed);
    }

    [Fact]
    public void An_offer_with_a_price_is_charged_once_before_it_is_accepted()
    {
        const int price = 20, speed = 106001;
        // This row gives the offer a price of 20 diamonds. Changed tables need a player of their
        // own, so the shared player and Visit can't be used here.
        var buyer = TestPlayer.New(TestTables.Shipped(
            new CEvents { Id = speed, Type = 6, Trigger = 1, TriggerParam1 = Cfg.CfgConst.DiamondId, TriggerParam2 = price }));
        var me = buyer.Player;
        me.Progress.Stage = Stage;
        buyer.Feature<FieldOfferFeature>().OfferNow(me, FieldOfferFeature.VisitOffer);
        buyer.Send(new AdEventEndReq { cfgId = FieldOfferFeature.VisitOffer, succ = true });
        buyer.Feature<FieldOfferFeature>().OfferNow(me, speed);
        buyer.AssertRefused(new AdEventEndReq { cfgId = speed, succ = true }, ErrCodeConditionFailed);
        Assert.NotEqual(ErrCodeSuccess, Pay());

        // Twice the price is granted so that a second charge would be affordable and would show:
        // the balance must fall by 20, not by 40.
        buyer.Feature<AssetFeature>().Grant(me, [Amount.Diamonds(2 * price)]);
        long before = me.Assets.Diamonds;
        // Paying again before accepting succeeds without a charge. Once the offer is accepted,
        // nothing is left to pay for and the request is refused.
        Assert.Equal([ErrCodeSuccess, ErrCodeSuccess], [Pay(), Pay()]);
        Assert.Equal(before - price, me.Assets.Diamonds);
        Assert.Equal(ErrCodeSuccess, buyer.Ask(new AdEventEndReq { cfgId = speed, succ = true }).err);
        Assert.Equal(ErrCodeConditionFailed, Pay());

        ErrCode Pay() => buyer.Ask(new AdEventCostReq { cfgId = speed }).err;
    }

    [Fact]
    public void Gifts_are_granted_once_per_monster_and_only_while_the_offer_runs()
    {
        Visit();
        string before = player.SavedState();
        Take();
        Assert.Equal(before, player.SavedState());

        player.Feature<FieldOfferFeature>().OfferNow(Me, Gifts);
        // With three gift monsters, the first three requests succeed and the fourth is refused.
        Assert.Equal([.. Enumerable.Repeat(ErrCodeSuccess, GiftMonsters), ErrCodeConditionFailed],
            Enumerable.Range(0, GiftMonsters + 1).Select(_ => Take()));
        Assert.NotEqual(before, player.SavedState());
    }

    /// <summary>The player's stage continues to rise with each victory after the last one, but the hero's level doesn't.</summary>
    [Theory]
    [InlineData(Stage, Stage)]
    [InlineData(500, 60)]
    public void A_trial_hero_is_complete_but_doesnt_join_the_player(int stage, int level)
    {
        Me.Progress.Stage = stage;
        Visit();
        int own = Me.Heroes.All.Count();
        // A trial hero can be accepted only after OfferTrial, and only once, as the same request
        // at the end shows.
        Assert.Equal(ErrCodeConditionFailed, Try().err);

        Assert.True(player.Feature<FieldHeroFeature>().OfferTrial(Me));
        var guest = Try().hero;
        Assert.Equal(level, guest.level);
        Assert.True(guest.hp > 0 && guest.attack > 0);
        Assert.Equal(own, Me.Heroes.All.Count());
        Assert.Equal(ErrCodeConditionFailed, Try().err);
    }

    AcceptEggEventAck Try() => player.Ask(new AcceptEggEventReq { accept = true, eventId = FieldHeroFeature.Trial });

    ErrCode Take() => player.Ask(new MakeRewardReq { rewardId = GiftReward }).err;

    /// <summary>
    /// Opens a new visit. The info request first ends a visit that is still open, so the method can
    /// be called repeatedly. OfferNow makes the offer directly, because lost fights bring only
    /// three a day and one test needs nine visits.
    /// </summary>
    void Visit()
    {
        player.Send(new AdventureInfoReq());
        player.Feature<FieldOfferFeature>().OfferNow(Me, FieldOfferFeature.VisitOffer);
        player.Send(new AdEventEndReq { cfgId = FieldOfferFeature.VisitOffer, succ = true });
    }

    /// <summary>
    /// Wins the four levels before the boss and counts offers and egg events alike. Adding up works
    /// because Received holds only what the latest request brought; otherwise an early guest would
    /// be counted again at each later level.
    /// </summary>
    int CountVisitGuests()
    {
        int guests = 0;
        for (int level = Stage; level < Stage + 4; level++)
        {
            player.Send(new AdventureStageFinishReq { process = new() { curStage = level, pass = true } });
            guests += player.Received.OfType<AdEventNtf>().Count() + player.Received.OfType<EggEventNtf>().Count();
        }

        return guests;
    }
}
