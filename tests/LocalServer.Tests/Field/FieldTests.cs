/*
 * Plays field visits through the reports a client sends and checks that the server decides what
 * they pay, cost and count. Begin loses a fight to get the visit offer and accepts it, which adds
 * a purse to the player's gold; Report then sends the outcome of a level. A visit runs from its
 * first level to the boss four levels later, and it also ends when the home has no health left or
 * the player asks for the adventure info. Tests note the gold before and after these steps, so the
 * order of the calls matters.
 */
using Game.Config;

namespace LocalServer.Tests;

public class FieldTests
{
    const int Stage = 30, FirstSoldier = 10001;

    readonly TestPlayer player = TestPlayer.New();

    public FieldTests() => player.Player.Progress.Stage = Stage;

    Player Me => player.Player;

    long Gold => Me.Assets.Gold;

    [Fact]
    public void Lost_fights_bring_up_to_three_offers_a_day_until_one_is_accepted()
    {
        // The first three losses of the day bring one offer each and the fourth brings none. A day
        // later the count starts again.
        Assert.Equal([1, 1, 1, 0], Enumerable.Range(0, 4).Select(_ => CountOffersAfterLoss()));
        player.Pass(TimeSpan.FromDays(1).TotalSeconds);
        Assert.Equal(1, CountOffersAfterLoss());

        Assert.Equal(ErrCodeSuccess, Answer(takes: true).err);
        // The victory is what uses up the invitation; a visit broken off without one would be
        // offered again. The info request then ends the visit.
        Report(Stage, pass: true, new());
        player.Send(new AdventureInfoReq());
        Assert.Equal(0, CountOffersAfterLoss());
        Assert.False(Me.Field.IsOpen);
        Assert.Equal(ErrCodeConditionFailed, Answer(takes: true).err);
    }

    [Fact]
    public void An_offer_made_in_the_evening_can_be_accepted_after_midnight()
    {
        CountOffersAfterLoss();
        player.Pass(TimeSpan.FromDays(1).TotalSeconds);

        Assert.Equal((ErrCodeSuccess, true), (Answer(takes: true).err, Me.Field.IsOpen));
    }

    [Fact]
    public void A_player_disconnected_before_winning_the_first_level_is_invited_again()
    {
        CountOffersAfterLoss();
        // Noted before accepting, because accepting adds the purse. The restart must take the
        // purse back, or the second acceptance would pay it twice.
        long atHome = Gold;
        Answer(takes: true);
        player.Restart();

        player.Send(new AdEventReq());

        Assert.Equal(FieldOfferFeature.VisitOffer, player.Got<AdEventNtf>().CfgId);
        Assert.False(Me.Field.IsOpen);
        Assert.Equal(atHome, Gold);
        Assert.Equal(ErrCodeSuccess, Answer(takes: true).err);
        Assert.True(Me.Field.IsOpen);
    }

    [Fact]
    public void A_player_who_spent_the_visits_gold_elsewhere_gets_no_second_purse()
    {
        Begin();
        // Spends the purse together with the player's own gold, so the restart finds nothing to
        // take back. The offer is then refused and the gold stays at 0.
        player.Feature<AssetFeature>().Pay(Me, Amount.Gold(Gold));
        player.Restart();

        Assert.Equal((ErrCodeConditionFailed, 0), (Answer(takes: true).err, Gold));
    }

    [Theory]
    [InlineData(Stage, Stage)]
    [InlineData(123, 95)] // after the last boss
    public void A_level_pays_what_its_monsters_carry_regardless_of_the_report(int stage, int level)
    {
        Me.Progress.Stage = stage;
        Begin();
        long before = Gold;
        var waves = Waves(level);
        // This is the whole pay of a level: gold per monster times the number of monsters, added
        // up over its waves. The cast makes the product 64 bits wide.
        long inLevel = waves.Sum(row => row.MonsterGold * (long)row.MonsterNum);

        // The report claims far more kills than the level has monsters, and also an id that wasn't
        // taken from its waves. The pay must still be exactly inLevel, and the victory must not
        // raise the stage.
        Report(level, pass: true, new()
        {
            killNum = { [waves[0].MonsterID] = int.MaxValue, [waves[1].MonsterID] = int.MaxValue, [1] = int.MaxValue },
        });
        Assert.Equal((before + inLevel, stage), (Gold, Me.Progress.Stage));

        // The visit ends with the boss at level + 4, so level + 5 isn't part of it and pays
        // nothing.
        Assert.Equal(ErrCodeCurrentStageNotMatch, Report(level + 5, pass: true, new()).errCode);
        Assert.Equal(before + inLevel, Gold);

        // Players who leave the field running overnight don't earn a fortune.
        for (int i = 0; i < 100; i++)
            Report(level, pass: true, new() { killNum = { [waves[0].MonsterID] = int.MaxValue, [waves[1].MonsterID] = int.MaxValue } });
        // The victory above counts too, so 101 were reported and only the first PaidVictories of
        // them pay.
        Assert.Equal(before + CR8Stage.PaidVictories * inLevel, Gold);
    }

    [Fact]
    public void Only_bought_soldiers_can_be_sold_and_no_visit_costs_the_players_own_gold()
    {
        CountOffersAfterLoss();
        long atHome = Gold;
        Answer(takes: true);
        long purse = Gold - atHome;
        Assert.Equal(FieldFeature.StartingSoldiers * Price, purse);

        // Four sales are reported but only two soldiers were bought, so two are paid. The refund
        // for one soldier is cut to whole gold before it's doubled.
        Report(Stage, pass: false, new() { buySoldiers = { [FirstSoldier] = 2 }, sellSoldiers = [new(), new(), new(), new()] });
        Assert.Equal(atHome + purse - 2 * Price + 2 * (long)(Price * MetaConfig.Seller_Soldier_Money), Gold);

        // A purchase far beyond the purse may use up the visit's gold but no more, so the player
        // is back at the amount held before the visit.
        Report(Stage, pass: false, new() { buySoldiers = { [FirstSoldier] = int.MaxValue } });
        player.Send(new AdventureInfoReq());
        Assert.Equal(atHome, Gold);
    }

    /// <summary>Two merges need at least three soldiers.</summary>
    [Theory]
    [InlineData(3, 2, 3, 2)]
    [InlineData(3, int.MaxValue, 3, 3)]
    [InlineData(int.MaxValue, int.MaxValue, 2 * FieldFeature.StartingSoldiers, 2 * FieldFeature.StartingSoldiers)]
    public void Tasks_count_no_more_soldiers_than_the_visits_gold_could_buy(int bought, int merged, long countedDraws, long countedMerges)
    {
        // Empties the player's own gold first, so that only the purse can pay for soldiers. Three
        // bought soldiers allow at most three merges, whatever is claimed, and unlimited claims
        // end at 2 * StartingSoldiers for both tallies.
        player.Feature<AssetFeature>().Pay(Me, Amount.Gold(Gold));
        Begin();

        Report(Stage, pass: false, new() { buySoldiers = { [FirstSoldier] = bought }, composeSoldier = merged });

        var tallies = Me.Eras.Tallies;
        Assert.Equal((countedDraws, countedMerges), (tallies[Deed.Draws], tallies[Deed.Merges]));
    }

    [Fact]
    public void The_boss_leaves_one_chest_and_ends_the_visit_at_the_same_stage()
    {
        Begin();
        var boss = Assert.Single(Waves(Stage + 4));
        // A victory that doesn't list the boss among the kills leaves no chest.
        Report(Stage + 4, pass: true, new());
        Assert.Empty(player.Received.OfType<AdventureBoxNtf>());

        Report(Stage + 4, pass: true, new() { killNum = { [boss.MonsterID] = 1 } });
        Assert.NotEmpty(player.Got<AdventureBoxNtf>().rewards);

        long gold = Gold;
        // A second report of the same boss pays nothing more.
        Report(Stage + 4, pass: false, new() { killNum = { [boss.MonsterID] = 1 } });
        Assert.Equal(gold, Gold);
        // The client is told of the end of the visit with a delay, so the clock has to move before
        // the notice is expected.
        player.Pass(3);
        Assert.NotNull(player.Got<AdventureInfoChangeNtf>());
        Assert.Equal(Stage, player.Ask(new AdventureInfoReq()).curStage);
        Assert.False(Me.Field.IsOpen);
    }

    [Fact]
    public void Each_lost_level_costs_the_home_a_health_point_that_regenerates()
    {
        Begin();
        int whole = MetaConfig.DEAD_Num;
        // One loss fewer than the home has points leaves it with one, and the visit goes on.
        for (int i = 1; i < whole; i++) Report(Stage, pass: false, new());
        Assert.Equal(1, Blood());
        Assert.Empty(player.Received.OfType<AdventureInfoChangeNtf>());

        // One period gives back a point, from 1 to 2. The two losses after it use up both and end
        // the visit.
        player.Pass(MetaConfig.DEAD_Time + 1);
        Assert.Equal(2, Blood());
        Report(Stage, pass: false, new());
        Report(Stage, pass: false, new());
        player.Pass(3);
        Assert.NotNull(player.Got<AdventureInfoChangeNtf>());

        // Waits two periods more than a full recovery needs, to show that regeneration stops at
        // the whole amount.
        player.Pass(MetaConfig.DEAD_Time * (whole + 2));
        Assert.Equal(whole, Blood());
    }

    /// <summary>
    /// The price of a soldier at Stage, so it fits only tests that leave the player there.
    /// </summary>
    static long Price => TestTables.Shipped().Get<CR8Opensheet>(Stage).TrainMoney;

    static List<CR8Stage> Waves(int level) => Cfg.C.CR8Stage.GetComposeList(level, TestTables.Shipped());

    int Blood() => player.Ask(new GetEggReq()).blood;

    void Begin()
    {
        CountOffersAfterLoss();
        Answer(takes: true);
    }

    AdEventEndAck Answer(bool takes) => player.Ask(new AdEventEndReq { cfgId = FieldOfferFeature.VisitOffer, succ = takes });

    /// <summary>
    /// Loses at the player's own stage, which is what can bring an offer, and counts the offers of
    /// this one report.
    /// </summary>
    int CountOffersAfterLoss()
    {
        Report(Me.Progress.Stage, pass: false, new());
        return player.Received.OfType<AdEventNtf>().Count();
    }

    /// <summary>
    /// Sets the level and the result in the given process itself, so callers fill in only kills and
    /// soldiers.
    /// </summary>
    AdventureStageFinishAck Report(int level, bool pass, AdventureProcess process)
    {
        process.curStage = level;
        process.pass = pass;
        return player.Ask(new AdventureStageFinishReq { process = process });
    }
}
