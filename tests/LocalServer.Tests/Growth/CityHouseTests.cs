/*
 * Checks how the dragon, the barracks, soldier evolution and technologies turn food, wood and time
 * into levels and soldiers. AtStage creates a player with a stage, an era and currencies; the
 * tests then send requests and move the clock with Pass, or with Restart while the game is closed.
 * A negative restart sets the clock back, which gifts and training batches have to survive. Some
 * tests write levels directly, through SetLevels or the player's state, to reach a condition
 * without paying for it.
 */
using Cfg;

namespace LocalServer.Tests;

/// <summary>The dragon, the barracks and the upgrades of soldiers.</summary>
public class CityHouseTests
{
    const int Food = CfgConst.FoodId, Wood = CfgConst.WoodId, Claw = 1, Wing = 2, Bowmen = 1;

    [Fact]
    public void The_dragon_learns_in_order_and_all_levels_are_paid_or_none()
    {
        // Claw level n costs 10 * n food, so this is enough for four levels. Asking for five is
        // refused as a whole instead of stopping at the fourth.
        var player = AtStage(30, (Food, 10 * (1 + 2 + 3 + 4)), (Wood, 1000));
        player.AssertRefused(new DragonUpgradeReq { quality = Claw, times = 5 }, ErrCodeAssetCount);
        player.AssertRefused(new DragonUpgradeReq { quality = Wing, times = 1 }, ErrCodeConditionFailed);
        Assert.Equal(4, player.Ask(new DragonUpgradeReq { quality = Claw, times = 4 }).level);

        // The fifth level costs 50 food. With Claw at 5, Wing opens, which was refused before.
        Give(player, (Food, 50));
        player.Send(new DragonUpgradeReq { quality = Claw, times = 1 });
        Assert.Equal(1, player.Ask(new DragonUpgradeReq { quality = Wing, times = 1 }).level);
        player.AssertRefused(new DragonUpgradeReq { quality = Claw, times = 200 }, ErrCodeConditionFailed);
        // Four, one and one levels make six steps; the refused requests aren't counted.
        Assert.Equal(6, player.Player.Eras.Tallies[Deed.DragonSteps]);
        Assert.Equal(5, player.Restart().Ask(new DragonInfoReq()).techs[Claw]);
    }

    [Fact]
    public void A_task_that_feeds_the_dragon_ages_it_up_to_the_end_of_its_table()
    {
        const int draws = 401;
        var player = TestPlayer.New(TestTables.Shipped(
            new CChapterQuest { Id = 99, QuestType = draws, Count = 1, DragonEXP = 35 },
            new CR8Dragon { Id = 1, Stage = 1, DragonLevel = 1, Exp = 10 },
            new CR8Dragon { Id = 98, Stage = 1, DragonLevel = 2, Exp = 20 },
            new CR8Dragon { Id = 99, Stage = 1, DragonLevel = 3, Exp = 1 }));

        // One drawn soldier finishes the task and gives the dragon 35 experience. Level 1 takes 10
        // and level 2 takes 20, which leaves 5 at level 3. That is more than the 1 in its row, but
        // there's no further level, so the rest is kept.
        player.Player.Raise(new SoldiersDrawn(1));

        Assert.Equal((3, 5), (player.Got<DragonInfoNtf>().info.Level, player.Got<DragonInfoNtf>().info.Exp));
        Assert.Equal(3, player.Restart().Ask(new DragonInfoReq()).info.Level);
    }

    [Fact]
    public void Only_the_dragons_first_name_is_free()
    {
        var player = AtStage(30);
        player.AssertRefused(new DragonRenameReq { name = "<b>" }, ErrCodeNameContainInvalidChar);
        // Spaces around a name are removed before its length is checked: four spaces are too
        // short, and the name below comes back without its leading space.
        player.AssertRefused(new DragonRenameReq { name = "    " }, ErrCodePlayerNameLenShort);
        Assert.Equal("Emberly", player.Ask(new DragonRenameReq { name = " Emberly" }).name);
        // The free name is used up only now; the two refused names above didn't cost it.
        player.AssertRefused(new DragonRenameReq { name = "Soot" }, ErrCodeAssetCountGold);
    }

    [Fact]
    public void The_dragons_gift_arrives_on_time_even_if_the_clock_is_set_back()
    {
        var player = AtStage(30);
        var gift = player.Ask(new GetOnlineRewardInfoReq()).onlineReward.onlineRewardObj;
        Assert.NotEmpty(player.Ask(new TakeOnlineRewardReq { id = gift.Id }).rewards);
        player.AssertRefused(new TakeOnlineRewardReq { id = gift.Id + 1 }, ErrCodeOnlineRewardUnFinish);

        // Puts the clock back 30 hours. The wait must again be two hours from the new time, not
        // 32.
        player.Restart(-30 * 3600);
        Assert.Equal(7200, player.Ask(new GetOnlineRewardInfoReq()).onlineReward.onlineRewardObj.EndTime
            - player.Player.NowSeconds);
        player.Restart(7200);
        Assert.Equal(ErrCodeSuccess, player.Ask(new TakeOnlineRewardReq { id = gift.Id + 1 }).err);
    }

    /// <summary>
    /// A soldier takes two seconds, so a batch of 40 takes 80. A second batch is refused while the
    /// first is running.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(-36 * 3600)] // the clock was set back
    public void A_training_batch_continues_while_the_game_is_closed_and_is_counted_once(int clock)
    {
        var player = AtStage(16, (Food, 1000));
        long before = player.Player.Lineups.Reserve;
        player.Send(new SlgCampProduceReq { Count = 40 });
        player.AssertRefused(new SlgCampProduceReq { Count = 1 }, ErrCodeWrongParam);
        player.Pass(20);
        Assert.Equal(before + 10, player.Ask(new SlgCampProduceInfoReq()).info.CurCount);

        // Without a change of the clock this restart takes no time. With the clock set back 36
        // hours, the batch has to go on from the new time, keeping the ten soldiers already
        // trained.
        player.Restart(clock);
        // The 60 seconds still needed pass while the game is closed. The minute after that must
        // add nothing, and a finish time of 0 means that no batch is left.
        player.Restart(80);
        player.Pass(60);
        var info = player.Ask(new SlgCampProduceInfoReq()).info;
        Assert.Equal((before + 40, 0), (info.CurCount, info.FinishTime));
    }

    /// <summary>The client calculates the remaining soldiers with the current speed.</summary>
    [Fact]
    public void A_bonus_gained_during_a_batch_speeds_up_the_rest_and_loses_no_soldiers()
    {
        const int drillWhistle = 21113012;
        var player = AtStage(16, (Food, 80));
        player.Grant(Amount.Item(drillWhistle));
        long before = player.Player.Lineups.Reserve;
        player.Send(new SlgCampProduceReq { Count = 40 });
        player.Pass(40);

        player.Send(new UseItemReq { items = [new() { CfgID = drillWhistle, count = 1 }] });
        // Half of the batch is done after 40 seconds. Using the item must not count these seconds
        // again at the higher speed, so there are still 20 soldiers.
        Assert.Equal(20, player.Ask(new SlgCampProduceInfoReq()).info.CurCount - before);
        // At the old speed the other 20 soldiers would need 40 seconds; with the bonus, 34 are
        // enough.
        player.Pass(34);

        Assert.Equal(before + 40, player.Player.Lineups.Reserve);
        Assert.False(player.Player.Barracks.IsRunning);
    }

    [Fact]
    public void The_end_of_a_batch_is_announced()
    {
        var player = AtStage(16, (Food, 1000));
        player.Send(new SlgCampProduceReq { Count = 40 });

        // The batch needs 80 seconds, so there's no notice after 60, but there is one by 120.
        player.Pass(60);
        Assert.Empty(player.Received.OfType<SelfProcessNtf>());
        player.Pass(60);
        Assert.Equal(SelfProcessTp.SelfProc_SlgCamp, player.Got<SelfProcessNtf>().tp);
    }

    [Fact]
    public void Soldiers_already_trained_stay_when_a_batch_is_cancelled()
    {
        var player = AtStage(16, (Food, 80));
        long before = player.Player.Lineups.Reserve;
        player.Send(new SlgCampProduceReq { Count = 40 });
        // In 30 seconds 15 soldiers are trained, and they stay. A soldier costs 2 food, so the
        // other 25 give back 50.
        player.Pass(30);

        player.Send(new SlgCampProduceCancelReq());

        Assert.Equal((before + 15, 50), (player.Player.Lineups.Reserve, player.Player.Assets["vm", Food]));
    }

    [Fact]
    public void Points_stop_at_the_end_of_a_level_and_the_step_waits_for_its_era()
    {
        var player = AtStage(30, (Food, 100_000), (Wood, 100_000));
        player.AssertRefused(new SoldierUpgradeReq { soldierType = Bowmen }, ErrCodeConditionFailed);
        // Raises only the castle, which opens the upgrades; the other technologies keep the level
        // passed in.
        player.Feature<TechFeature>().SetLevels(player.Player, (type, level) => type == TechType.Castle ? 10 : level);
        // A level holds 20 points, so 21 are refused, and the step to the next level is refused
        // until all 20 are made.
        player.AssertRefused(new SoldierUpgradesReq { soldierType = Bowmen, times = 21 }, ErrCodeWrongParam);
        player.AssertRefused(new SoldierEvoReq { soldierType = Bowmen }, ErrCodeConditionFailed);

        for (int level = 1; level < 4; level++)
        {
            player.Send(new SoldierUpgradesReq { soldierType = Bowmen, times = 20 });
            Assert.Equal(level + 1, player.Ask<UpdateEvoInfoNtf>(new SoldierEvoReq { soldierType = Bowmen }).soliderEvoLv);
        }

        player.Send(new SoldierUpgradesReq { soldierType = Bowmen, times = 20 });
        // The points of level 4 are complete, so the era alone can hold up the step, and the error
        // must say so.
        player.Player.Progress.Era = 0;
        player.AssertRefused(new SoldierEvoReq { soldierType = Bowmen }, ErrCodeSoldierEraLimit);
    }

    [Fact]
    public void If_its_row_says_so_each_point_costs_more_food_than_the_last()
    {
        var row = new CR8Evolution
        {
            EachUpgradeCost = [new() { Typ = "vm", Id = Food, Val = 200 }, new() { Typ = "vm", Id = Wood, Val = 10 }],
            EachUpgradeCostGold = [50, 5],
        };

        // Each point costs the fixed 200 food plus 50 + 5 * the points made before it. With 30
        // points made, the additions are 200, 205 and 210. The wood stays at 10 a point.
        var cost = TableSet.EvolutionCost(row, points: 30, times: 3);

        Assert.Equal([(Food, 600 + 200 + 205 + 210), (Wood, 30)], cost.Select(part => (part.Id, part.Val)));
    }

    [Fact]
    public void Three_tasks_refine_a_finished_technology_for_good()
    {
        const int Armour = 3, Goods = 31, Heroes = 32, Merges = 33;
        var player = AtStage(60, (Wood, 15_000), (Food, 10_000));
        long[] heroes = [player.Player.Heroes.Add(1006003, 1).heroId, player.Player.Heroes.Add(1006004, 1).heroId];
        player.Player.Progress.Era = 2;
        player.AssertRefused(new QuestTurnInReq { TechTp = Armour, id = Goods }, ErrCodeTechLappingQuest);
        // The tasks open only for a finished technology, so Armour is raised to its end and the
        // others stay as they are.
        player.Feature<TechFeature>().SetLevels(player.Player, (type, level) => type == Armour ? 99 : level);
        // This batch is too large for now. The same request succeeds at the end, after the
        // refinement and a restart.
        player.AssertRefused(new SlgCampProduceReq { Count = 120 }, ErrCodeWrongParam);

        player.Send(new QuestTurnInReq { TechTp = Armour, id = Goods });
        player.AssertRefused(new QuestTurnInReq { TechTp = Armour, id = Goods }, ErrCodeTechLappingQuestFinish);
        // The goods cost 10,000 wood, and the refused second delivery took none.
        Assert.Equal(5_000, player.Player.Assets["vm", Wood]);
        // The two places ask for different heroes, so the same pair is refused in this order and
        // accepted in the reverse one. One hero can't fill both.
        player.AssertRefused(new QuestInviteReq { TechTp = Armour, id = Heroes, heroId = [.. heroes] }, ErrCodeTechLappingHeroType);
        player.AssertRefused(
            new QuestInviteReq { TechTp = Armour, id = Heroes, heroId = [heroes[0], heroes[0]] }, ErrCodeTechLappingHeroDup);
        player.Send(new QuestInviteReq { TechTp = Armour, id = Heroes, heroId = [heroes[1], heroes[0]] });
        player.AssertRefused(new TechLappingActiveReq { TechTp = Armour }, ErrCodeTechLappingQuest);
        // The length of the array is the number of merges. Until this third task is finished, the
        // refinement can't be activated.
        player.Player.Raise(new SoldiersMerged([.. new int[900]]));
        Assert.Equal(QuestStateFinish, player.Ask(new QuestInfoReq()).tq.data.Single().dq.Find(task => task.id == Merges)!.state);

        Assert.True(player.Ask(new TechLappingActiveReq { TechTp = Armour }).techData.lapping);
        Assert.Equal(ErrCodeSuccess, player.Restart().Ask(new SlgCampProduceReq { Count = 120 }).err);
    }

    /// <summary>Compares the same line-up with and without them.</summary>
    [Fact]
    public void Dragon_and_evolution_make_a_march_stronger()
    {
        var player = AtStage(30);
        var hero = player.Player.Heroes.Add(1005002, 10);
        // Brings the hero's power up to date, because it's subtracted from the total below.
        player.Feature<HeroFeature>().Recalculate(player.Player, hero);
        player.Player.Lineups.Reserve = 100_000;
        player.Send(new LineupEditReq { list = [new() { heroIDs = [hero.heroId] }] });
        // Fills the line-up from the reserve, which is large enough for each of the fillings here.
        // It's repeated after each change, so that the notice brings newly calculated figures.
        player.Send(new LineupQuickEditSoldiersReq());
        var plain = player.Got<LineupsNtf>().lineups[0];

        // A line-up with a single hero gets all four shares of the dragon's soldiers.
        player.Player.Dragon.Levels[Claw] = 10;
        player.Send(new LineupQuickEditSoldiersReq());
        var led = player.Got<LineupsNtf>().lineups[0];
        // Level 10 gives ten soldiers a share, and four shares make 40.
        Assert.Equal(plain.power + 40, led.power);
        Assert.True(led.combatPower > plain.combatPower);

        Assert.Equal(2000, player.Player.DragonPower);
        // Without the dragon's 2000 and the hero's power, what's left is the part of the soldiers,
        // the only one that evolution raises.
        long soldiers = led.combatPower - 2000 - hero.power;
        player.Player.Evolutions.Keep(new() { soldierType = Bowmen, evoLv = 1, exp = 20 });
        player.Send(new LineupQuickEditSoldiersReq());
        // Twenty points at level 1 add 5 percent. The tolerance of 1 allows for rounding to whole
        // numbers.
        Assert.Equal(.05 * soldiers, player.Got<LineupsNtf>().lineups[0].combatPower - led.combatPower, 1.0);
    }

    /// <summary>
    /// Stages above 20 start in era 1 and the others in era 0. A test that needs another era sets
    /// it afterwards.
    /// </summary>
    static TestPlayer AtStage(int stage, params (int Currency, int Amount)[] owned)
    {
        var player = TestPlayer.New();
        (player.Player.Progress.Stage, player.Player.Progress.Era) = (stage, stage > 20 ? 1 : 0);
        Give(player, owned);
        return player;
    }

    /// <summary>
    /// Adds to what the player already has, so it can also top up a currency in the middle of a
    /// test.
    /// </summary>
    static void Give(TestPlayer player, params (int Currency, int Amount)[] owned) =>
        player.Grant(owned.Select(part => new Amount("vm", part.Currency, part.Amount)));
}
