namespace LocalServer.Tests;

public class MarchTests
{
    static readonly Amount Stamina = new(Cfg.AssetType.Recover, 11171002, 1);

    /// <summary>Returns a new player with two heroes, soldiers and a city.</summary>
    static TestPlayer Settled() => TestPlayer.New().Settle(9);

    /// <summary>Returns the nearest monster that any line-up can beat.</summary>
    static WildThing Nearest(TestPlayer player)
    {
        var wild = player.Feature<WildFeature>();
        var answer = player.Ask(new SearchMapUnitReq { searchID = 3, level = 1 - player.World.Tables.MergeLevelAt(1) });
        return wild.Find(answer.results[0].ID)!;
    }

    static long GoldOf(WildThing monster) =>
        TestTables.Shipped().MonsterRow(monster.Row, monster.Level)!.DropDisplay.First(drop => drop.Id == Cfg.CfgConst.GoldId).Num;

    static NewTroopReq Attack(long target, bool camps = false) =>
        new() { action = MarchActAttack, targetID = target, isCampAfterHunt = camps };

    static bool IsSkill(BLog line) => line.typ == BlogType.BlogTypeT2TSkill && line.args[0].i32v > 0;

    static EntityInfo Troop(TestPlayer player) => Assert.Single(player.Ask(new PlayerTroopsReq()).entities);

    [Fact]
    public void A_line_up_fights_according_to_its_power_regardless_of_its_leader()
    {
        var player = TestPlayer.AtStage(45);
        player.Player.Lineups.Reserve += 2000;
        var camp = player.Player.CampBonds;
        (camp.IsHeroClaimed, camp.Section) = (true, player.Player.Tables.BondSections.Count);
        camp.Made[CR8Soldier.MaxLevel] = 100;
        double bonds = player.Player.Tables.BondBonus(player.Player) / 10_000.0;
        Assert.True(bonds > .05);

        var strength = player.Feature<LineupStrengthFeature>();
        var lineup = player.Player.Lineups.All[0];
        long now = player.Player.NowMilliseconds;
        HashSet<int> kinds = [];
        foreach (var leader in player.Player.Heroes.All.ToArray())
        {
            player.Send(new LineupEditReq { list = [new() { heroIDs = [leader.heroId] }] });
            player.Send(new LineupQuickEditSoldiersReq());

            var side = strength.SideOf(player.Player, lineup, now);
            kinds.Add(side.Kind);
            var foes = FightSide.OfMonster((int)strength.PowerOf(player.Player, lineup, now), side.Kind);
            double told = TableSet.DrillAdvantage(strength.PropertiesOf(player.Player, lineup), bonds);
            Assert.Equal(told, MapFight.Compare(side, foes), tolerance: .01);
        }

        Assert.Equal([1, 2, 3, 4], kinds.Order());
    }

    [Fact]
    public void The_first_march_beats_a_monster_and_brings_home_its_loot()
    {
        var player = Settled();
        var monster = Nearest(player);
        player.Send(new WildMapViewReq { centerPos = player.Player.City.Place, xSpan = 200_000, zSpan = 200_000 });
        long gold = player.Player.Assets.Gold;

        player.Send(Attack(monster.Id));
        Assert.Equal(["AssetNtf", "LineupsNtf", "EntitiesNtf", "NewTroopAck"], player.Names.Distinct());
        Assert.Equal(80, player.Player.Assets[Stamina.Typ, Stamina.Id]);

        var way = Troop(player).position.move;
        player.Pass((way.endTime - way.startTime) / 1000.0);
        Assert.Contains(player.Got<EntitiesNtf>().entities, entity => entity.ID == monster.Id && entity.IsInBattle());

        List<string> names = [];
        HashSet<long> skilled = [];
        for (int second = 0; second < 15; second++)
        {
            player.Pass(1);
            names.AddRange(player.Names);
            if (player.Names.Contains("BattleFrameV2Ntf"))
                skilled.UnionWith(player.Got<BattleFrameV2Ntf>().blogs.Where(IsSkill).Select(line => line.args[2].i64v));
        }

        // Both leaders have used their skill.
        Assert.Equal(2, skilled.Count);
        string[] story = ["BattleFrameV2Ntf", "BattleResultNtf", "DelEntitiesNtf", "KillOrderNtf"];
        Assert.Equal(story, names.Where(story.Contains).Distinct());
        Assert.Null(player.Feature<WildFeature>().Find(monster.Id));

        player.Pass(10);
        Assert.Empty(player.Player.Marches.All);
        Assert.True(player.Player.Lineups.All[0].IsAtHome);
        Assert.Equal(gold + GoldOf(monster), player.Player.Assets.Gold);
        Assert.NotEmpty(player.Letters(ReportTemplate.MonsterWon));
        Assert.Equal(1, player.Ask(new KillOrderReq()).order[monster.Row]);
    }

    [Fact]
    public void The_search_sends_the_next_line_up_to_another_monster()
    {
        var player = Settled();
        var first = Nearest(player);
        player.Send(Attack(first.Id));

        Assert.NotEqual(first.Id, Nearest(player).Id);
    }

    [Theory]
    [InlineData(15, 8)]
    [InlineData(45, 20)]
    public void A_game_started_at_a_later_stage_offers_monsters_of_matching_strength(int stage, int leastLevel)
    {
        var player = TestPlayer.AtStage(stage);
        int next = player.Ask(new KillOrderReq()).order.Values.Distinct().Single() + 1;
        int castle = player.World.Tables.MergeLevelAt(player.Player.Techs.CastleLevel);
        var found = player.Ask(new SearchMapUnitReq { searchID = 3, level = next - castle }).results[0];

        player.Send(Attack(found.ID));
        player.Pass(600);

        Assert.Equal(next, player.Ask(new KillOrderReq()).order.Values.Distinct().Single());
        Assert.InRange(next, leastLevel, 30);
    }

    [Fact]
    public void A_game_started_at_a_later_stage_has_soldiers_for_all_line_ups()
    {
        var player = TestPlayer.AtStage(45);
        var free = player.Player.Heroes.All.Where(hero => player.Player.Lineups.Of(hero.heroId) == null).ToList();

        var leaders = free.Take(3).Select((hero, i) => new BuildHeroInfo { index = i + 1, heroIDs = [hero.heroId] });
        player.Send(new LineupEditReq { list = [.. leaders] });
        player.Send(new LineupQuickEditSoldiersReq());

        var manned = player.Got<LineupsNtf>().lineups.FindAll(lineup => lineup.heroes is not []);
        Assert.Equal(4, manned.Count);
        Assert.All(manned, lineup => Assert.Equal(lineup.powerMax, lineup.power));
    }

    [Fact]
    public void Hunting_several_monsters_without_returning_reports_the_loot_of_each()
    {
        var player = Settled();
        long each = GoldOf(Nearest(player));
        player.Send(Attack(Nearest(player).Id, camps: true));
        PassUntilIdle();
        player.Send(new NewMarchReq
        {
            startID = player.Player.Marches.All[0].Id,
            action = MarchActAttack,
            targetID = Nearest(player).Id,
            isCampAfterHunt = true,
        });
        PassUntilIdle();

        var reports = player.Letters(ReportTemplate.MonsterWon);
        Assert.Equal([each, each], reports.Select(GoldIn));
        Assert.Equal(2 * each, player.Player.Marches.All[0].Load.Where(good => good.Id == Cfg.CfgConst.GoldId).Sum(good => good.Val));

        static long GoldIn(Mail report) => report.content.items.Single(module => module.battleReward != null).battleReward.AttackerRss
            .Where(good => good.ID == Cfg.CfgConst.GoldId).Sum(good => good.val);

        void PassUntilIdle()
        {
            for (int second = 0; second < 100; second++) player.Pass(1);
            Assert.Equal(MarchStage.Standing, player.Player.Marches.All[0].Stage);
        }
    }

    [Theory]
    [InlineData(1)] // still on the way
    [InlineData(6)] // during the fight
    [InlineData(14)] // on the way home
    [InlineData(60)] // at home for a long time
    public void A_march_ends_the_same_even_if_the_server_is_down_meanwhile(int secondsUntilItCloses)
    {
        var player = Settled();
        long gold = player.Player.Assets.Gold;

        // The monster would disappear two seconds later.
        var monster = Nearest(player) with { Deadline = player.Player.NowMilliseconds + 2000 };
        player.Feature<WildFeature>().Keep(monster);
        player.Send(Attack(monster.Id));
        for (int second = 0; second < secondsUntilItCloses; second++) player.Pass(1);

        player = player.Restart(secondsDown: 3600);

        Assert.Empty(player.Player.Marches.All);
        Assert.True(player.Player.Lineups.All[0].IsAtHome);
        Assert.Equal(gold + GoldOf(monster), player.Player.Assets.Gold);
        Assert.Single(player.Letters(ReportTemplate.MonsterWon));
    }

    [Fact]
    public void The_second_line_up_to_arrive_finds_nothing_and_gets_its_stamina_back()
    {
        var player = Settled();
        player.Grant(Amount.Hero(1005002));
        player.Player.Lineups.Reserve += 100;
        player.Send(new LineupEditReq { list = [new() { index = 1, heroIDs = [player.Player.Heroes.All.Last().heroId] }] });
        player.Send(new LineupQuickEditSoldiersReq());
        long monster = Nearest(player).Id;

        player.Send(Attack(monster));
        player.Pass(1);
        player.Send(Attack(monster).With(request => request.lineupIndex = 1));
        Assert.Equal(ErrCodeSuccess, player.Got<NewTroopAck>().errCode);
        List<ErrCode> told = [];
        for (int second = 0; second < 60; second++)
        {
            player.Pass(1);
            told.AddRange(player.Received.OfType<ErrCodeNtf>().Select(notice => notice.err));
        }

        Assert.Equal([ErrCodeNpcTroopNotExist], told);
        Assert.Empty(player.Player.Marches.All);
        Assert.Equal(80 + 5, player.Player.Assets[Stamina.Typ, Stamina.Id]); // 60 seconds restore five points
    }

    [Fact]
    public void New_heroes_let_the_best_one_at_home_fill_the_free_slot_of_the_first_line_up()
    {
        var player = Settled();
        var first = player.Player.Lineups.All[0].HeroIds;
        var veteran = player.Player.Heroes.Find(first[1])!;
        veteran.level = 60;
        player.Feature<HeroFeature>().Recalculate(player.Player, [veteran]);
        first.RemoveRange(1, first.Count - 1);

        player.Grant(Amount.Hero(1005005), Amount.Hero(1005006));

        Assert.Equal([veteran.heroId], first.Skip(1));
        Assert.Equal(2, player.Received.OfType<LineupsNtf>().Last().lineups[0].heroes.Count);
    }

    [Fact]
    public void Sharing_the_dragons_soldiers_with_a_new_hero_sends_some_of_them_back()
    {
        const int claws = 1;
        var player = Settled();
        player.Player.Dragon.Levels[claws] = 12;
        player.Player.Lineups.Reserve = 5000;
        var first = player.Player.Lineups.All[0];
        first.HeroIds.RemoveRange(1, first.HeroIds.Count - 1);
        player.Send(new LineupQuickEditSoldiersReq());

        player.Grant(Amount.Hero(1005005));

        Assert.Equal(2, first.HeroIds.Count);
        Assert.Equal(player.Feature<LineupStrengthFeature>().SoldierLimits(player.Player, first), first.Soldiers);
    }

    [Fact]
    public void Random_orders_to_three_line_ups_neither_lose_nor_duplicate_anything()
    {
        const int gold = 5;
        var player = Settled();
        player.Player.Progress.Stage = 24;
        player.Grant(Amount.Hero(1005002), Amount.Hero(1005007));
        player.Player.Lineups.Reserve += 500;
        long[] free = [.. player.Player.Heroes.All.TakeLast(2).Select(hero => hero.heroId)];
        List<long> others = [.. player.Player.Lineups.All[0].HeroIds.Except(free)];
        player.Send(new LineupEditReq
        {
            list = [new() { heroIDs = others }, new() { index = 1, heroIDs = [free[0]] }, new() { index = 2, heroIDs = [free[1]] }],
        });
        player.Send(new LineupQuickEditSoldiersReq());
        Assert.Equal(3, player.Player.Lineups.All.Count(troop => troop.SoldierCount > 0));

        var dice = new Random(7);
        var home = player.Player.City.Place!;
        long soldiers = Soldiers();
        for (int step = 0; step < 600; step++)
        {
            int lineup = dice.Next(3);
            long march = player.Player.Marches.All.Find(march => march.Lineup == lineup)?.Id ?? 0;
            long points = Points();
            IMessage order = dice.Next(7) switch
            {
                0 => new NewTroopReq { lineupIndex = lineup, action = MarchActMove, endCoord = Ground() },
                1 => Attack(Nearest(player).Id, camps: dice.Next(2) == 0).With(request => request.lineupIndex = lineup),
                2 => new NewTroopReq { lineupIndex = lineup, action = MarchActGather, targetID = Mine() },
                3 => new NewMarchReq { startID = march, action = MarchActMove, endCoord = Ground() },
                4 => new NewMarchReq { startID = march, action = MarchActReturn },
                5 => new RecallMarchReq { entityID = march },
                _ => new StopMarchReq { entityID = march },
            };
            player.Send(order);
            Assert.Equal(points, Points());

            // Time restores a point every 12 seconds. Apart from that, no points may appear.
            int seconds = dice.Next(8);
            if (dice.Next(30) == 0)
                player = player.Restart(secondsDown: seconds);
            else
                player.Pass(seconds);
            Assert.InRange(Points(), 0, points + 1 + seconds / 12);

            var marches = player.Player.Marches.All;
            Assert.Equal(soldiers, Soldiers());
            Assert.Equal(marches.Select(one => one.Lineup).Order(),
                player.Player.Lineups.All.Index().Where(troop => !troop.Item.IsAtHome).Select(troop => troop.Index));
            Assert.DoesNotContain(marches, one => one is { Stage: not MarchStage.Standing, Due: 0 });
        }

        long Soldiers() => player.Player.Lineups.All.Sum(troop => troop.SoldierCount) + player.Player.Lineups.Reserve;

        // Includes the cost of marches on their way, which is refunded if they turn back.
        long Points() => player.Player.Assets[Stamina.Typ, Stamina.Id]
            + player.Player.Marches.All.Where(march => march.Stage == MarchStage.Going)
                .Sum(march => march.Order.Paid.Sum(paid => paid.Val));

        Coord Ground() => home.Moved(dice.Next(-60, 60), dice.Next(-60, 60));

        long Mine() => player.Ask(new SearchMapUnitReq { searchID = gold, level = 1 }).results.FirstOrDefault()?.ID ?? 0;
    }

    [Fact]
    public void A_line_up_recovering_in_its_camp_is_shown_with_its_current_power()
    {
        var player = Settled();
        var lineup = player.Player.Lineups.All[0];
        player.Feature<LineupHealthFeature>().ApplyLosses(player.Player, lineup, .5, player.Player.NowMilliseconds, isDeadly: false);
        player.Send(new NewTroopReq { action = MarchActMove, endCoord = player.Player.City.Place!.Moved(20, 0) });
        player.Pass(30);
        long wounded = PowerInCamp();

        player.Pass(180);

        long healed = PowerInCamp();
        Assert.InRange(wounded, 1, .7 * healed);
        Assert.Equal(player.Feature<LineupStrengthFeature>().FullPowerOf(player.Player, lineup), healed);

        long PowerInCamp() => Troop(player) is { IsMoving: false } troop ? troop.PlayerTroop!.combatPower : 0;
    }

    [Fact]
    public void Two_players_see_the_same_line_up_at_the_same_position()
    {
        var player = Settled();
        var other = player.Another().LogIn();
        other.Send(new WildMapViewReq { centerPos = player.Player.City.Place, xSpan = 200_000, zSpan = 200_000 });
        other.Received.Clear();

        player.Send(Attack(Nearest(player).Id));

        var own = Troop(player);
        var seen = other.Got<EntitiesNtf>().entities.Single(entity => entity.ID == own.ID);
        Assert.Equal(own.ToBytes(), seen.ToBytes());
    }

    [Theory]
    [InlineData(924, 350, 4, true, .143)]
    [InlineData(924, 769, 4, true, .693)]
    [InlineData(924, 1000, 4, false, .854)]
    [InlineData(924, 1000, 3, true, .901)] // shieldbearers beat surgeons
    [InlineData(924, 850, 1, false, .908)] // and bowmen beat them
    public void The_stronger_side_wins_unless_the_kinds_decide(int power, int otherPower, int otherKind, bool wins, double loss)
    {
        var outcome = MapFight.Decide(FightSide.OfMonster(power, kind: 4), FightSide.OfMonster(otherPower, otherKind), roll: .5);

        Assert.Equal(wins, outcome.AttackerWins);
        Assert.Equal(loss, outcome.Loss, tolerance: .002);
        Assert.False(outcome.IsDrawn);
    }

    [Fact]
    public void Equal_armies_beat_each_other_and_both_reports_say_draw()
    {
        var player = Settled();
        var other = new Coord { X = 5000, Z = 7000 };
        var side = FightSide.OfMonster(900, kind: 4);
        var outcome = MapFight.Decide(side, side, roll: .5);
        var reports = player.Feature<ReportFeature>();
        var monster = FighterFeature.Describe(new NpcTroopInfo { soldiers = [new() { cfgID = 10_001, maxNum = 110 }] }, side, other);
        var own = player.Feature<FighterFeature>()
            .Describe(player.Player, player.Player.Lineups.All[0], other, player.Player.NowMilliseconds);

        Assert.True(outcome.IsDrawn);
        reports.SendReport(player.Player, ReportTemplate.MonsterLost, "Poachers", FightRecord.Of(own, monster, outcome), []);

        Assert.Equal(ReportTemplate.BattleDrawn, player.Player.Mailbox.Letters[^1].title.mailCfgID);
        var story = player.Player.Stories.Kept[^1];
        Assert.Equal((0, 0), (story.Attackers[0].Left, story.Defenders[0].Left));
        Assert.Null(FightLog.Of(story).battleEnd);
    }

    [Fact]
    public void The_replay_of_a_fight_is_kept_as_long_as_its_letter()
    {
        const int manyHunts = 120;
        var player = Settled();
        Report(ReportTemplate.AttackLost);
        long story = player.Player.Stories.Kept[^1].Id;

        for (int hunt = 0; hunt < manyHunts; hunt++) Report(ReportTemplate.MonsterWon);
        Assert.Equal(story, player.Ask(new BReportLogReq { ID = story }).log.ID);

        player.Player.Mailbox.Letters.RemoveAll(letter => letter.title.mailCfgID == ReportTemplate.AttackLost);
        Report(ReportTemplate.MonsterWon);
        Assert.Equal(ErrCodeBReportLogCannotFound, player.Ask(new BReportLogReq { ID = story }).errCode);
        Assert.Equal(manyHunts + 1, player.Player.Stories.Kept.Count);

        void Report(int template)
        {
            var place = player.Player.City.Place!;
            var own = player.Feature<FighterFeature>()
                .Describe(player.Player, player.Player.Lineups.All[0], place, player.Player.NowMilliseconds);
            var fight = FightRecord.Of(own, own, MapFight.Decide(own.Side, own.Side with { Health = 1 }, roll: .5));
            player.Feature<ReportFeature>().SendReport(player.Player, template, "Poachers", fight, []);
        }
    }
}

static class RequestExtensions
{
    public static T With<T>(this T request, Action<T> change)
    {
        change(request);
        return request;
    }
}
