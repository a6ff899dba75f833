namespace LocalServer.Tests;

public class RallyTests
{
    const int Golem = Cfg.NpcTroopClass.RuinMonster, Horn = 11171006;

    /// <summary>Returns a member of an alliance of neighbours, with a line-up at home.</summary>
    static TestPlayer Member(int seed = 1) => Ready(TestPlayer.InAlliance(seed));

    static TestPlayer Ready(TestPlayer player) => player.Settle(30);

    static WildThing GolemNear(TestPlayer player, int level = 2) =>
        player.Feature<WildFeature>().Place(player.Player.City.Place!, 40, Golem, level, TimeSpan.FromHours(1))!;

    static Rally Start(TestPlayer player, long target)
    {
        var answer = player.Ask(new NewTroopReq { action = MarchActRally, targetID = target });
        Assert.Equal(ErrCodeSuccess, answer.errCode);
        return Running(player).Single();
    }

    static IReadOnlyCollection<Rally> Running(TestPlayer player) => player.World.Alliances.Peek<Rallies>().Running.Values;

    static long Horns(TestPlayer player) => player.Player.Assets[Cfg.AssetType.Recover, Horn];

    [Fact]
    public void A_rally_fills_with_neighbours_and_beats_targets_too_strong_for_one()
    {
        var player = Member();
        var golem = GolemNear(player);
        long horns = Horns(player);
        Assert.Equal(ErrCodeNpcAttackOnlyRally, player.Ask(new NewTroopReq { action = MarchActAttack, targetID = golem.Id }).errCode);

        Start(player, golem.Id);
        Assert.Equal(["AssetNtf", "LineupsNtf", "RallyNtf", "NewTroopAck"],
            player.Names.Where(name => name is not ("EntitiesNtf" or "QuestChangeNtf")).Distinct());
        Assert.Equal(horns - 1, Horns(player));
        player.AssertRefused(new NewTroopReq { action = MarchActRally, targetID = golem.Id, lineupIndex = 0 }, ErrCodeLineupNotInCity);

        player.Pass(200);
        var all = player.Ask(new RallyListReq()).rally;
        Assert.Distinct(all.SelectMany(rally => rally.troops).Select(troop => troop.ownerID));
        var shown = all.Single(rally => rally.TargetDetail.ID == golem.Id);
        Assert.InRange(shown.troops.Count, 3, 5);
        Assert.Equal(player.Id, shown.troops[0].ownerID);

        player.PassUntil(() => Running(player).Count == 0);
        Assert.Null(player.Feature<WildFeature>().Find(golem.Id));
        Assert.NotEmpty(player.Letters(ReportTemplate.RallyWon));
        Assert.NotEmpty(player.Letters(ReportTemplate.RallyChests));
        Assert.Equal(1, player.Ask(new RallyJoinCountReq()).count);
        var past = Assert.Single(player.Ask(new RallyHistoryReq()).historyEntities, rally => rally.selfLeaderId == player.Id);
        var marched = player.Player.Stories.Kept[^1].Attackers;
        Assert.Equal((true, marched.Sum(troop => troop.Info.combatPower)), (past.isWin, past.selfPower));
        Assert.Equal((marched.Count, 1), (past.selfTroopCount, past.hostileTroopCount));
        Assert.All(shown.troops, seen =>
        {
            var fighter = marched.Single(troop => troop.Info.owner.playerID == seen.ownerID);
            var (hero, later) = (seen.heros[0], fighter.Info.heroes[0]);
            Assert.Equal((hero.level, hero.star, seen.soldiers.Values.Sum()), (later.lv, later.star, fighter.Total));
            Assert.Equal(player.Player.Tables.Get<CR8Hero>(hero.cfgID).StarRating, hero.star);
        });
        player.PassUntil(() => player.Player.Lineups.All[0].IsAtHome);
    }

    [Fact]
    public void A_line_up_camping_near_a_rally_can_join_even_if_it_is_too_late_from_home()
    {
        var leader = Member();
        var friend = Ready(leader.Ally());
        var rally = Start(leader, GolemNear(leader).Id);
        friend.Send(new NewTroopReq { action = MarchActMove, endCoord = friend.Player.City.Place!.Moved(20, 0) });
        var march = friend.Player.Marches.All[0];
        leader.PassUntil(() => march.Stage == MarchStage.Standing);

        march.Way = Way.Standing(rally.Way.From.Moved(5, 0), friend.Player.NowMilliseconds);
        friend.Player.City.Place = new() { X = 200_000, Z = 200_000 };
        leader.PassUntil(() => !friend.Feature<RallyFeature>().OpenFor(friend.Player).Contains(rally));
        Assert.Equal(RallyStateReady, rally.State);

        Assert.Equal(ErrCodeSuccess, friend.Ask(
            new NewMarchReq { startID = march.Id, action = MarchActJoinRally, targetID = rally.Id }).errCode);
        leader.PassUntil(() => march.Stage == MarchStage.Rallying);
    }

    [Fact]
    public void A_fast_line_up_can_join_a_rally_that_is_too_late_for_others()
    {
        const int swiftBoots = 2003006;
        var leader = Member();
        var friend = Ready(leader.Ally());
        foreach (var hero in friend.Player.Heroes.All) hero.equips = [swiftBoots];
        var rally = Start(leader, GolemNear(leader).Id);
        friend.Player.City.Place = new() { X = 200_000, Z = 200_000 };

        leader.PassUntil(() => !friend.Feature<RallyFeature>().OpenFor(friend.Player).Contains(rally));

        Assert.Equal(ErrCodeSuccess, friend.Ask(new NewTroopReq { action = MarchActJoinRally, targetID = rally.Id }).errCode);
    }

    [Fact]
    public void The_first_rally_victories_of_a_day_bring_golden_chests_and_all_bring_something()
    {
        const int wooden = 21113101, golden = 21113104, level = 4;
        var player = Member();
        var prizes = player.Feature<RallyPrizeFeature>();
        var shown = player.Player.Tables.MonsterRow(Golem, level)!.DropDisplay.ToDictionary(drop => drop.Id, drop => (long)drop.Num);

        for (int victory = 0; victory < TableSet.FullRewardRallies; victory++)
            Assert.Equal(shown, prizes.Pay(player.Player, Golem, level).ToDictionary(drop => drop.Id, drop => drop.Val));
        Assert.Equal([Amount.Item(wooden, shown[wooden])], prizes.Pay(player.Player, Golem, level));

        // The same limit applies if the server pays many victories at once.
        player.Pass(24 * 3600);
        var sum = prizes.Pay(player.Player, Golem, level, times: 12).ToDictionary(drop => drop.Id, drop => drop.Val);
        Assert.Equal((12 * shown[wooden], TableSet.FullRewardRallies * shown[golden]), (sum[wooden], sum[golden]));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void A_summoned_monster_drops_what_its_window_shows(int era)
    {
        const int giant = 13330010;
        var player = Member();
        player.Player.Progress.Era = era;
        var monster = player.Feature<WildFeature>().Place(player.Player.City.Place!, 40, giant, 1, TimeSpan.FromHours(1))!;
        Start(player, monster.Id);
        player.PassUntil(() => Running(player).Count == 0);

        var letter = player.Player.Mailbox.Letters.Single(letter =>
            letter.haveAttachment && letter.title.mailCfgID == ReportTemplate.SummonedMonster);
        var expected = player.Player.Tables.SummonedPrizes(giant, era).Select(prize => (prize.Id, (long)prize.Val)).Order();
        Assert.Equal(expected,
            letter.content.items.Single(item => item.reward != null).reward.attachment.Select(prize => (prize.ID, prize.val)).Order());
        Assert.Equal(player.Id, letter.content.items[0].summonMonsterRewardShow.playerShowList.Single().playerID);
    }

    [Theory]
    [InlineData(23, 1)]
    [InlineData(41, 3)]
    [InlineData(60, 5)]
    public void The_search_finds_no_stronger_targets_than_the_stage_has_opened(int stage, int expected)
    {
        const int search = 9;
        var player = Member();
        player.Player.Progress.Stage = stage;

        var found = player.Ask(new SearchMapUnitReq { searchID = search, level = 5 }).results[0];

        Assert.Equal(
            (Golem, expected), (player.Feature<WildFeature>().Find(found.ID)!.Row, player.Feature<WildFeature>().Find(found.ID)!.Level));
    }

    [Fact]
    public void A_full_rally_leaves_as_soon_as_the_last_neighbour_has_arrived()
    {
        Rally? full = null;
        TestPlayer player = null!;
        for (int seed = 1; full == null; seed++)
        {
            player = Member(seed);
            var rally = Start(player, GolemNear(player).Id);
            if (rally.IsFull) full = rally;
        }

        long last = full.LastArrival;
        Assert.InRange(last, player.Player.NowMilliseconds, full.Due - 60_000);

        player.Pass((last - player.Player.NowMilliseconds) / 1000.0 + .5);

        Assert.Equal(RallyStateMarching, Running(player).Single().State);
    }

    [Fact]
    public void A_rally_that_is_over_is_not_offered_again()
    {
        var player = Member();
        var open = player.Feature<RallyFeature>().OpenFor(player.Player).First();
        player.Send(new NewTroopReq { action = MarchActJoinRally, targetID = open.Id });

        player.PassUntil(() => Running(player).Count == 0);

        Assert.DoesNotContain(player.Ask(new RallyListReq()).rally, rally => rally.rallyTroopID == open.Id);
    }

    [Fact]
    public void Line_ups_leave_the_city_of_a_removed_neighbour()
    {
        var player = Ready(TestPlayer.Founder().Restart(secondsDown: 86_400));
        long host = player.Alliance.Members.First(member => member.Id != player.Id).Id;
        var answer = player.Ask(new NewTroopReq { action = MarchActReinforce, targetID = MapIds.CityOf(host) });
        Assert.Equal(ErrCodeSuccess, answer.errCode);
        player.PassUntil(() => player.Player.Marches.All[0].Stage == MarchStage.Reinforcing);

        player.Ask(new RemoveUnionMemberReq { targetPlayerID = host });

        player.PassUntil(() => player.Player.Lineups.All[0].IsAtHome);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_member_removed_from_the_alliance_also_leaves_its_rallies(bool isLeader)
    {
        var player = Ready(TestPlayer.Founder().Restart(secondsDown: 86_400));
        var open = player.Feature<RallyFeature>().OpenFor(player.Player).First();
        player.Send(new NewTroopReq { action = MarchActJoinRally, targetID = open.Id });
        long removed = open.Members[isLeader ? 0 : 1].PersonId;

        player.Ask(new RemoveUnionMemberReq { targetPlayerID = removed });

        Assert.DoesNotContain(Running(player), rally => isLeader || rally.Find(removed) != null);
        var shown = player.Ask(new RallyListReq()).rally.SelectMany(rally => rally.troops);
        Assert.DoesNotContain(shown, troop => troop.ownerID == removed);
        player.PassUntil(() => player.Player.Lineups.All[0].IsAtHome);
    }

    [Fact]
    public void An_alliance_can_rally_against_a_gathering_line_up()
    {
        var leader = Member();
        var gatherer = Ready(leader.Another().LogIn().ReachAllianceStage());
        foreach (var hero in leader.Player.Heroes.All) hero.level = 40;
        leader.Feature<HeroFeature>().Recalculate(leader.Player, [.. leader.Player.Heroes.All]);
        var mine = leader.Feature<WildFeature>().FindNear(gatherer.Player.City.Place!, 800, thing =>
            thing is { IsPoint: true, Level: 1 } && WildFeature.CanUse(gatherer.Player, leader.Player.Tables.Get<CR8Gather>(thing.Row))
            && leader.Player.Tables.Get<CR8Gather>(thing.Row).Resource[0].Id == Cfg.CfgConst.GoldId).First();
        gatherer.Send(new NewTroopReq { action = MarchActGather, targetID = mine.Id });
        long target = gatherer.Player.Marches.All[0].Id;
        Assert.True(leader.Player.City.State.HasShield(leader.Player.NowMilliseconds));

        Start(leader, target);
        Assert.False(leader.Player.City.State.HasShield(leader.Player.NowMilliseconds));
        leader.PassUntil(() => Running(leader).Count == 0);

        Assert.NotEmpty(leader.Letters(ReportTemplate.AttackWon));
        Assert.True(leader.Player.Marches.All[0].Load.Sum(load => load.Val) > 0);
        Assert.Equal(
            [ReportTemplate.GatheringDrivenOff, ReportTemplate.DefenceLost],
            gatherer.Player.Mailbox.Letters.TakeLast(2).Select(letter => letter.title.mailCfgID));
        leader.PassUntil(() => gatherer.Player.Marches.All.Count == 0);
    }

    [Fact]
    public void Joining_a_rally_against_a_city_ends_the_shield_and_only_its_leader_risks_revenge()
    {
        var leader = Member();
        var friend = Ready(leader.Ally());
        var cities = leader.Feature<CityFeature>();
        var victim = leader.Feature<NeighbourFeature>().All.First(lord => !cities.AreAllied(leader.Player, lord.Id));
        var rally = Start(leader, MapIds.CityOf(victim.Id));
        Assert.True(friend.Player.City.State.HasShield(friend.Player.NowMilliseconds));

        friend.Send(new NewTroopReq { action = MarchActJoinRally, targetID = rally.Id });

        Assert.False(friend.Player.City.State.HasShield(friend.Player.NowMilliseconds));
        leader.PassUntil(() => Running(leader).Count == 0);
        Assert.NotEqual(0, leader.Player.Revenge.LastDay);
        Assert.Equal(0, friend.Player.Revenge.LastDay);
    }

    [Fact]
    public void A_rally_costs_a_city_only_one_point_and_each_attacker_gets_a_share_of_the_loot()
    {
        var leader = Member();
        var friend = Ready(leader.Ally("friend"));
        var victim = Ready(leader.Another("victim").LogIn());
        victim.Player.Lineups.All[0].Soldiers.Clear();
        victim.Player.Assets[Cfg.AssetType.Vm, Cfg.CfgConst.WoodId] = 20_000;
        leader.Feature<CityFeature>().Change(victim.Id, state => state with { ShieldEnd = 0 });

        var rally = Start(leader, MapIds.CityOf(victim.Id));
        Assert.Equal(ErrCodeSuccess, friend.Ask(new NewTroopReq { action = MarchActJoinRally, targetID = rally.Id }).errCode);
        leader.PassUntil(() => victim.Received.OfType<WatchTowerNtf>().Any());
        var alarm = Assert.Single(victim.Ask(new WatchTowerInfosReq()).infos);
        Assert.Equal(leader.Player.Head.name, alarm.ph.name);
        Assert.Equal(rally.Id, alarm.attackID);
        Assert.True(alarm.power > 0);
        leader.PassUntil(() => Running(leader).Count == 0);
        Assert.Empty(victim.Got<WatchTowerNtf>().watchTowers);

        Assert.Equal(4, victim.Ask(new CityDefenseReq()).cityDefense);
        long lost = 20_000 - victim.Player.Assets[Cfg.AssetType.Vm, Cfg.CfgConst.WoodId];
        long[] parts = [.. new[] { leader, friend }.Select(player => player.Player.Marches.All[0].Load.Sum(good => good.Val))];
        Assert.All(parts, part => Assert.True(part > 0));
        Assert.InRange(lost - parts.Sum(), 0, 2);

        var report = victim.Letters(ReportTemplate.DefenceLost).Single();
        Assert.Equal(parts.Sum(), report.content.items.Single(module => module.plunder != null).plunder.DefenderRss.Sum(good => good.val));

        // The battle is listed for the player who was attacked. Its leader finds it among the rallies instead.
        var battle = Assert.Single(victim.Ask(new PvpInfoReq()).pi);
        Assert.Equal(leader.Player.Head.name, battle.hostileHead.name);
        Assert.False(battle.isAtk);
        Assert.False(battle.isWin);
        Assert.Empty(leader.Ask(new PvpInfoReq()).pi);
    }

    [Fact]
    public void The_leader_is_told_if_the_target_of_a_rally_moves_away()
    {
        var leader = Member();
        var victim = Ready(leader.Another("victim").LogIn());
        leader.Feature<CityFeature>().Change(victim.Id, state => state with { ShieldEnd = 0 });
        Start(leader, MapIds.CityOf(victim.Id));
        leader.PassUntil(() => Running(leader).Single().State == RallyStateMarching);

        victim.Player.City.Place = victim.Player.City.Place!.Moved(30, 0);
        leader.PassUntil(() => Running(leader).Count == 0);

        Assert.Equal(ErrCodeTargetCoordChange, leader.Got<ErrCodeNtf>().err);
    }

    [Theory]
    [InlineData(MarchActRally)]
    [InlineData(MarchActAttack)]
    public void A_player_who_joins_the_alliance_rallying_against_them_is_no_longer_attacked(MarchAct action)
    {
        var leader = Member();
        var victim = Ready(leader.Another("victim").LogIn().ReachAllianceStage());
        leader.Feature<CityFeature>().Change(victim.Id, state => state with { ShieldEnd = 0 });
        Assert.Equal(ErrCodeSuccess, leader.Ask(new NewTroopReq { action = action, targetID = MapIds.CityOf(victim.Id) }).errCode);

        victim.Send(new JoinUnionReq { unionID = leader.Alliance.Id });

        Assert.DoesNotContain(Running(leader), rally => rally.Victim == victim.Id);
        leader.PassUntil(() => leader.Received.OfType<ErrCodeNtf>().Any(
            refusal => refusal.err is ErrCodeRallyTargetInSameUnion or ErrCodeAttackFriendlyUnit));
        leader.PassUntil(() => leader.Player.Marches.All.Count == 0);
        Assert.DoesNotContain(victim.Player.Mailbox.Letters, letter => letter.title.mailCfgID == ReportTemplate.DefenceLost
            || letter.title.mailCfgID == ReportTemplate.DefenceWon);
    }

    /// <summary>The client never drops rallies by itself, so without the notice it would show them forever.</summary>
    [Fact]
    public void The_end_of_an_allied_rally_is_reported_wherever_the_player_looks()
    {
        var player = Member();
        var rally = player.Feature<RallyBookFeature>().Of(player.Alliance.Id).First();
        Assert.Contains(Look(rally.Way.From).entities, entity => entity.ID == rally.Id);

        Assert.DoesNotContain(rally.Id, Look(rally.Way.From.Moved(-500, -500)).needDeleteEntities);
        player.PassUntil(() => player.Received.OfType<DelEntitiesNtf>().Any(notice => notice.ids.Contains(rally.Id)));

        WildMapViewAck Look(Coord place) => player.Ask(new WildMapViewReq { centerPos = place, xSpan = 100_000, zSpan = 100_000 });
    }

    [Theory]
    [InlineData(0)]
    [InlineData(3600)] // with the server down in between
    public void There_is_always_a_rally_to_join_and_it_pays(int secondsDown)
    {
        var player = Member();
        for (int minute = 0; minute < 12; minute++)
        {
            Assert.Contains(player.Ask(new RallyListReq()).rally, rally => rally.rallyState == RallyStateReady && rally.troops.Count < 5);
            player.Pass(61);
        }

        var open = player.Feature<RallyFeature>().OpenFor(player.Player).First();
        Assert.Equal(ErrCodeSuccess, player.Ask(new NewTroopReq { action = MarchActJoinRally, targetID = open.Id }).errCode);
        if (secondsDown > 0) player = player.Restart(secondsDown);

        player.PassUntil(() => Running(player).Count == 0 && player.Player.Lineups.All[0].IsAtHome);
        Assert.Contains(
            player.Player.Mailbox.Letters, letter => letter.title.mailCfgID is ReportTemplate.RallyWon or ReportTemplate.RallyLost);
    }

    [Fact]
    public void Every_player_of_a_rally_gets_their_own_report()
    {
        var leader = Member();
        leader.Feature<AllianceBookFeature>().RemoveMember(leader.Alliance, leader.Alliance.Members[^2].Id); // make room for both
        TestPlayer[] friends =
        [
            Ready(leader.Another("second").LogIn().ReachAllianceStage()), Ready(leader.Another("third").LogIn().ReachAllianceStage()),
        ];
        var rally = Start(leader, GolemNear(leader).Id);
        foreach (var friend in friends)
        {
            friend.Send(new JoinUnionReq { unionID = leader.Alliance.Id });
            Assert.Equal(ErrCodeSuccess, friend.Ask(new NewTroopReq { action = MarchActJoinRally, targetID = rally.Id }).errCode);
        }

        leader.PassUntil(() => Running(leader).Count == 0);

        foreach (var player in friends.Append(leader))
        {
            var report = player.Player.Mailbox.Letters.Single(letter =>
                letter.title.mailCfgID is ReportTemplate.RallyWon or ReportTemplate.RallyLost);
            var attackers = report.content.items.Single(module => module.battleInfo != null).battleInfo.atkTroops;
            Assert.Equal([leader.Id, friends[0].Id, friends[1].Id], attackers.Take(3).Select(troop => troop.owner.playerID));
        }
    }

    /// <summary>
    /// However a rally is disrupted, each line-up comes home exactly once, and the horn is refunded if the rally never leaves.
    /// </summary>
    [Theory]
    [InlineData(RallyStateReady, "leader")]
    [InlineData(RallyStateReady, "recall")]
    [InlineData(RallyStateReady, "alliance")]
    [InlineData(RallyStateReady, "target")]
    [InlineData(RallyStateReady, "member")]
    [InlineData(RallyStateReady, "kick")]
    [InlineData(RallyStateWaiting, "leader")]
    [InlineData(RallyStateWaiting, "recall")]
    [InlineData(RallyStateWaiting, "alliance")]
    [InlineData(RallyStateWaiting, "target")]
    [InlineData(RallyStateMarching, "target")]
    [InlineData(RallyStateMarching, "recall")]
    [InlineData(RallyStateMarching, "character")]
    [InlineData(RallyStateMarching, "alliance")]
    [InlineData(RallyStateBattling, "target")]
    [InlineData(RallyStateBattling, "alliance")]
    [InlineData(RallyStateBattling, "character")]
    public void If_anything_disappears_a_rally_ends_and_everyone_returns_home_once(RallyState state, string lost)
    {
        var leader = Member();
        var friend = Ready(leader.Ally());
        Assert.Equal(leader.Alliance.Id, friend.Alliance.Id);

        var golem = GolemNear(leader);
        long horns = Horns(leader);
        var rally = Start(leader, golem.Id);

        // A rally only waits for members who join at the last moment.
        if (state == RallyStateWaiting)
            leader.Pass((rally.Due - leader.Player.NowMilliseconds) / 1000.0 - .5);
        Assert.Equal(ErrCodeSuccess, friend.Ask(new NewTroopReq { action = MarchActJoinRally, targetID = rally.Id }).errCode);
        leader.PassUntil(() => Running(leader).Single().State == state);
        bool isPaid = state >= RallyStateMarching || lost is "alliance" or "member" or "kick";
        switch (lost)
        {
            case "leader":
                leader.Send(new DisbandRallyReq { rallyTroopID = rally.Id });
                break;

            case "recall":
                leader.Send(new RecallMarchReq { entityID = leader.Player.Marches.All[0].Id });
                break;

            case "alliance":
                friend.Send(new QuitUnionReq());
                break;

            case "member":
                friend.Send(new RallyQuitReq { rallyTroopID = rally.Id, selfTroopID = friend.Player.Marches.All[0].Id });
                break;

            case "kick":
                leader.Send(new RallyKickOutReq { rallyTroopID = rally.Id, targetTroopID = friend.Player.Marches.All[0].Id });
                break;

            case "character":
                leader.World.FindPlayer(friend.Id)!.Marches.All.Clear();
                break;

            default:
                leader.Feature<WildFeature>().Remove(golem);
                break;
        }

        leader.PassUntil(() => Running(leader).Count == 0 && leader.Player.Marches.All.Count == 0 && friend.Player.Marches.All.Count == 0);
        Assert.True(leader.Player.Lineups.All[0].IsAtHome);
        Assert.InRange(Horns(leader), horns - (isPaid ? 1 : 0), horns);
        Assert.InRange(leader.Letters(ReportTemplate.RallyChests).Count(), 0, 1);
    }

    /// <summary>Otherwise the remaining half would block new rallies against that target or with those troops.</summary>
    [Theory]
    [InlineData("leader")]
    [InlineData("rally")]
    public void The_remains_of_a_broken_rally_are_cleaned_up(string lost)
    {
        var leader = Member();
        long id = leader.Id;
        Start(leader, GolemNear(leader).Id);
        leader.PassUntil(() => Running(leader).Single().State == RallyStateMarching);
        if (lost == "rally") leader.World.Alliances.Get<Rallies>().Running.Clear();
        leader.World.Save();
        if (lost == "leader") leader.LoseCharacter();

        leader = leader.Restart(secondsDown: 3600);

        Assert.Equal(lost == "leader", leader.Id != id);
        Assert.Empty(Running(leader));
        leader.PassUntil(() => leader.Player.Marches.All.Count == 0);
    }

    [Theory]
    [InlineData(RallyStateReady)]
    [InlineData(RallyStateMarching)]
    public void A_rally_turns_back_from_a_city_under_a_shield(RallyState state)
    {
        var leader = Member();
        var cities = leader.Feature<CityFeature>();
        var strangers = leader.Feature<NeighbourFeature>().All.Where(lord => !cities.AreAllied(leader.Player, lord.Id));
        var victim = strangers.MinBy(lord => cities.HomeOf(lord).DistanceTo(leader.Player.City.Place!))!;
        long horns = Horns(leader);
        Start(leader, MapIds.CityOf(victim.Id));
        leader.PassUntil(() => Running(leader).Single().State == state);

        cities.Change(victim.Id, city => city.WithShield(leader.Player.NowMilliseconds, TimeSpan.FromHours(8)));

        leader.PassUntil(() => Running(leader).Count == 0);
        Assert.Equal(ErrCodeCityInShieldCanNotRally, leader.Got<ErrCodeNtf>().err);
        leader.PassUntil(() => leader.Player.Marches.All.Count == 0);
        Assert.DoesNotContain(
            leader.Player.Mailbox.Letters, letter => letter.title.mailCfgID is ReportTemplate.RallyWon or ReportTemplate.RallyLost);
        Assert.Equal(horns, Horns(leader));
    }

    [Fact]
    public void Only_the_leader_can_manage_a_rally_and_only_before_it_leaves()
    {
        var leader = Member();
        var friend = Ready(leader.Ally());
        var rally = Start(leader, GolemNear(leader).Id);
        friend.Send(new NewTroopReq { action = MarchActJoinRally, targetID = rally.Id });
        long own = friend.Player.Marches.All[0].Id;
        long leaders = leader.Player.Marches.All[0].Id;
        friend.AssertRefused(
            new NewTroopReq { action = MarchActJoinRally, targetID = rally.Id, lineupIndex = 1 }, ErrCodeCreateTroopNoHero);

        friend.AssertRefused(new DisbandRallyReq { rallyTroopID = rally.Id }, ErrCodeNotRallyTroopLeader);
        friend.AssertRefused(new RallyKickOutReq { rallyTroopID = rally.Id, targetTroopID = leaders }, ErrCodeNotRallyTroopLeader);
        leader.AssertRefused(new RallyKickOutReq { rallyTroopID = rally.Id, targetTroopID = leaders }, ErrCodeCanNotKickOutLeader);
        Assert.Equal(ErrCodeSuccess, leader.Ask(new RallyKickOutReq { rallyTroopID = rally.Id, targetTroopID = own }).errCode);
        Assert.Equal(ErrCodeNotJoinRallyTroop, friend.Got<ErrCodeNtf>().err);
        friend.AssertRefused(new RallyQuitReq { rallyTroopID = rally.Id, selfTroopID = own }, ErrCodeNotJoinRallyTroop);

        leader.PassUntil(() => Running(leader).Single().State == RallyStateMarching);
        leader.AssertRefused(new DisbandRallyReq { rallyTroopID = rally.Id }, ErrCodeCanNotRecallInRallyMarching);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Automatic_rallies_bring_rewards_by_the_next_morning(bool isDown)
    {
        var player = Member();
        Assert.True(player.Ask(new RallyAutoUpdateReq { enable = true, targetTypes = [2, 99] }).status.enable);
        if (isDown)
            player = player.Restart(secondsDown: 10 * 3600);
        else
            player.PassUntil(() => player.Player.RallyGains.Paid > 0);

        var letter = Assert.Single(player.Letters(ReportTemplate.RallyChests));
        if (!isDown) return;

        var status = player.Ask(new RallyAutoPanelReq()).status;
        Assert.False(status.enable);
        Assert.Equal(letter.createdAt, status.endingTime);
    }

    [Fact]
    public void Automatic_rallies_win_as_much_while_the_game_is_closed()
    {
        const int hours = 6;
        var player = Member();
        player.Pass(9 * 3600);
        player.Send(new RallyAutoUpdateReq { enable = true, targetTypes = [2] });
        var away = player.Copy().Restart(secondsDown: hours * 3600);

        for (int minute = 0; minute < hours * 60; minute++) player.Pass(60);

        int won = player.Player.RallyGains.Won;
        Assert.InRange(away.Player.RallyGains.Won, .7 * won, 1.3 * won);
        Assert.All([player, away], each => Assert.Equal(each.Player.RallyGains.Won, each.Player.Eras.Tallies[Deed.Monsters]));
        Assert.True(away.Player.Eras.Tallies[Deed.Marches] >= away.Player.Eras.Tallies[Deed.Rallies]);

        // Midnight is in between, and the first victories of each day yield more.
        Assert.Equal(2, away.Letters(ReportTemplate.RallyChests).Count(letter => GoodsIn(letter) > 1));

        static int GoodsIn(Mail letter) => letter.content.items.Sum(module => module.reward?.attachment.Count ?? 0);
    }

    [Fact]
    public void Automatic_rallies_bring_nothing_from_a_target_type_that_wasnt_chosen()
    {
        const int guards = 4;
        var player = Member();
        player.Send(new RallyAutoUpdateReq { enable = true, targetTypes = [guards] });

        player = player.Restart(secondsDown: 10 * 3600);

        Assert.Empty(player.Letters(ReportTemplate.RallyChests));
    }

    [Fact]
    public void Friends_defend_a_city_until_they_are_sent_home()
    {
        var owner = Member();
        var friend = Ready(owner.Another().LogIn().ReachAllianceStage());
        var reinforce = new NewTroopReq { action = MarchActReinforce, targetID = MapIds.CityOf(owner.Id) };
        friend.AssertRefused(reinforce, ErrCodeNotSameUnion);
        friend.Send(new JoinUnionReq { unionID = owner.Alliance.Id });
        Assert.Equal(ErrCodeSuccess, friend.Ask(reinforce).errCode);
        owner.PassUntil(() => friend.Player.Lineups.All[0].State == LineupStateReinforce);
        Assert.Equal([friend.Player.Head.name], owner.Got<SelfProcessNtf>().args);

        var troop = Assert.Single(friend.Ask(new OtherReinforceInfoReq { otherPlayerID = owner.Id }).troop);
        var (side, troops) = owner.Feature<CityGarrisonFeature>().Defend(owner.Id, owner.Player.City.Place!, owner.Player.NowMilliseconds);
        Assert.True(side.Health > owner.Feature<DefenceFeature>().Of(owner.Id, owner.Player.NowMilliseconds).Side.Health);

        // Helpers get a letter about the attack, which links to its log.
        var fight = new FightRecord([troops[0]], troops, AttackerWins: false, Seconds: 5);
        owner.Feature<ReportFeature>().SendHelperReports(fight, "Corin");
        var letter = friend.Player.Mailbox.Letters[^1];
        Assert.Equal([MailFeature.TextModule, MailFeature.StoryModule], letter.content.items.Select(module => module.mailModuleCfgID));
        Assert.NotNull(friend.Ask(new BReportLogReq { ID = letter.content.items[1].battleButton.bReportID }).log);
        Assert.Equal(ReportTemplate.HelpedToDefend, letter.title.mailCfgID);

        owner.Feature<ReportFeature>().SendHelperReports(fight with { AttackerWins = true }, "Corin");
        Assert.Equal(ReportTemplate.HelpedInVain, friend.Player.Mailbox.Letters[^1].title.mailCfgID);

        Assert.Equal(ErrCodeSuccess, owner.Ask(new KickOutReinforceTroopReq { troopID = troop.troopID }).errCode);
        Assert.Equal(ErrCodeNotReinforceTroop, friend.Got<ErrCodeNtf>().err);
        Assert.Equal("Away_helper_home", Assert.Single(friend.Ask(new PastNewsReq()).news).text);
        owner.PassUntil(() => friend.Player.Lineups.All[0].IsAtHome);
    }

    [Fact]
    public void A_lost_defence_brings_one_gift_and_a_friends_support_for_four_hours()
    {
        var player = Member();
        long city = MapIds.CityOf(player.Id);
        player.Player.Raise(new CityAttacked(IsLost: false));
        Assert.DoesNotContain("PvpBeAttackPensionNtf", player.Names);

        for (int defeat = 0; defeat < 2; defeat++) player.Player.Raise(new CityAttacked(IsLost: true));

        var gift = Assert.Single(player.Received.OfType<PvpBeAttackPensionNtf>());
        Assert.All(gift.assets, thing => Assert.True(player.Player.Assets[thing.typ, thing.ID] >= thing.val));
        var friend = Assert.Single(player.Got<CityReinforceNtf>().troop);
        Assert.Equal(friend.troopID, player.Feature<MapViewFeature>().Find(player.Player, city)!.PlayerCity!.defTroopID);
        Assert.Equal(SelfProcessTp.SelfProc_Reforce, player.Got<SelfProcessNtf>().tp);

        player.Pass(4 * 3600 + 1);
        Assert.Equal(friend.troopID, player.Got<CityReinforceDelNtf>().troopID);
        Assert.Equal(0, player.Feature<MapViewFeature>().Find(player.Player, city)!.PlayerCity!.defTroopID);
    }

    [Fact]
    public void No_monster_is_placed_on_another_one_or_on_a_resource_point()
    {
        var player = Member();
        var wild = player.Feature<WildFeature>();
        var home = player.Player.City.Place!;
        long alliance = player.Feature<AllianceBookFeature>().AllianceIdOf(player.Id);
        for (int guard = 0; guard < 25; guard++) wild.Place(home, 30, 13330006, 1, TimeSpan.FromHours(5));

        for (int look = 0; look < 40; look++)
        {
            player.Pass(300);
            WildThing[] around = [.. wild.FindNear(home, 150, _ => true)];
            foreach (var thing in around)
                Assert.DoesNotContain(around, other => other != thing && other.Place.DistanceTo(thing.Place) < 8);

            foreach (var rally in player.Feature<NeighbourRallyFeature>().Of(alliance))
                Assert.DoesNotContain(wild.FindNear(rally.Monster!.Place, 8, _ => true), thing => thing.Id != rally.Monster.Id);
        }
    }

    static WildThing GuardNear(TestPlayer player) =>
        player.Feature<WildFeature>().Place(player.Player.City.Place!, units: 30, band: 13330006, level: 1, TimeSpan.FromHours(5))!;

    [Fact]
    public void A_rally_waits_until_another_line_up_has_finished_fighting_its_target()
    {
        var leader = Member();
        var friend = Ready(leader.Ally());
        var guard = GuardNear(leader);
        friend.Send(new NewTroopReq { action = MarchActMove, endCoord = guard.Place.Moved(4, 0) });
        var rally = Start(leader, guard.Id);
        leader.PassUntil(() => rally.Due < leader.Player.NowMilliseconds + 2000);

        var march = friend.Player.Marches.All[0];
        var order = new NewMarchReq { startID = march.Id, action = MarchActAttack, targetID = guard.Id };
        Assert.Equal(ErrCodeSuccess, friend.Ask(order).errCode);
        leader.PassUntil(() => rally.State == RallyStateMarching);
        Assert.Equal(MarchStage.Fighting, march.Stage);

        leader.PassUntil(() => rally.State == RallyStateBattling);
        Assert.Equal(MarchStage.Homeward, march.Stage);
    }

    [Fact]
    public void A_guard_weakens_with_each_attack_and_recovers()
    {
        var player = Member();
        var wild = player.Feature<WildFeature>();
        var guard = GuardNear(player);
        int full = wild.PowerOf(guard, player.Player.NowMilliseconds);

        Assert.Equal(ErrCodeSuccess, player.Ask(new NewTroopReq { action = MarchActAttack, targetID = guard.Id }).errCode);
        player.PassUntil(() => player.Player.Lineups.All[0].IsAtHome);
        Assert.InRange(wild.PowerOf(wild.Find(guard.Id)!, player.Player.NowMilliseconds), 1, full - 1);
        Assert.Equal([ReportTemplate.GuardHurt, ReportTemplate.MonsterLost],
            player.Player.Mailbox.Letters.TakeLast(2).Select(letter => letter.title.mailCfgID));
        Assert.True(player.Ask(new RankListReq { key = new() { typ = RankTypeCcityGuard, ID = guard.Id } }).selfRank.score > 0);

        player.Pass(700);
        Assert.Equal(full, wild.PowerOf(wild.Find(guard.Id)!, player.Player.NowMilliseconds));

        // The fourth attack of a day yields no reward, and its letter says so.
        void Hurt(bool wins) => player.Feature<GuardFeature>()
            .Hurt(wild.Find(guard.Id)!, new FightOutcome(wins, .5, 5), [(player.Player, .3)], player.Player.NowMilliseconds);
        for (int attack = 2; attack <= 4; attack++)
        {
            Hurt(wins: false);
            var letter = player.Player.Mailbox.Letters[^1];
            Assert.Equal((attack < 4, attack == 4), (letter.haveAttachment, letter.content.items[0].NestGuard.killer.overTimes));
        }

        // The guard falls, and the players who did the most damage are rewarded by rank.
        int letters = player.Player.Mailbox.Letters.Count;
        Hurt(wins: true);
        Assert.Null(wild.Find(guard.Id));
        var fall = Assert.Single(player.Player.Mailbox.Letters.Skip(letters));
        Assert.Equal(ReportTemplate.NestGuard, fall.title.mailCfgID);
        Assert.True(fall.haveAttachment);
        Assert.Equal(1, fall.content.items[0].NestGuard.rank.self.rank);
        Assert.Equal(1, player.Player.Eras.Tallies[Deed.Monsters]);
    }
}
