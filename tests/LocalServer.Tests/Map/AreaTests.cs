namespace LocalServer.Tests;

public class AreaTests
{
    const int Hollow = 1, Hour = 3600;

    static readonly long hollow = AreaFeature.IdOf(Hollow);

    static TestPlayer Ready(TestPlayer player)
    {
        player.Player.Techs.Levels[Cfg.TechType.Castle] = 8;
        return player.Settle(40, also: Amount.Hero(1005002));
    }

    static TestPlayer Fighter() => Ready(TestPlayer.InAlliance());

    static long AllianceOf(TestPlayer player) => player.Feature<AllianceBookFeature>().AllianceIdOf(player.Id);

    static CentralCityInfo Look(TestPlayer player, int area = Hollow) =>
        player.Ask(new UnionWarReq()).centralCities.Single(city => city.cfgID == area);

    static void March(TestPlayer player, MarchAct act = MarchActOccupy) =>
        Assert.Equal(ErrCodeSuccess, player.Ask(new NewTroopReq { action = act, targetID = hollow }).errCode);

    static void PassUntil(TestPlayer player, Func<bool> condition) => player.PassUntil(condition, step: 5);

    /// <summary>Returns a player who has beaten the guards of an area, whose capture has begun.</summary>
    static TestPlayer Taking()
    {
        var player = Fighter();
        player.Feature<AreaFeature>().Open(Hollow).GuardsLost = 5_999;
        player.Feature<AreaFeature>().Open(Hollow).HurtAt = player.Player.NowMilliseconds;
        March(player);
        PassUntil(player, () => Look(player).status == CentralCityStatusContesting);
        return player;
    }

    [Fact]
    public void A_conquered_area_must_be_held_for_an_hour_and_then_yields_gold()
    {
        var player = Taking();
        Assert.Equal(AllianceOf(player), Look(player).currOccupyUnion);
        Assert.NotEmpty(player.Letters(ReportTemplate.AttackWon));
        Assert.NotEmpty(player.Letters(ReportTemplate.AreaChests));
        Assert.Equal(1, player.Player.Eras.Tallies.GetValueOrDefault(Deed.Monsters));
        var battle = Assert.Single(player.Ask(new PvpInfoReq()).di);
        Assert.Equal(Hollow, battle.draNestCfgId);
        Assert.Equal(player.Id, battle.troopPlayerId);
        Assert.True(battle.isWin);
        Assert.Equal(PvpStatusFinish, battle.status);
        Assert.Equal(player.Id, player.Ask(new RankListReq { key = new() { typ = RankTypeUnionWarDamage, ID = Hollow } }).selfRank.ID);

        player.Pass(Hour - 60);
        Assert.Equal(0, player.Feature<LandFeature>().OwnerOf(Look(player).coord));
        player.Pass(61);
        Assert.Equal(AllianceOf(player), player.Feature<LandFeature>().OwnerOf(Look(player).coord));
        Assert.Equal((CentralCityStatusOccupied, AllianceOf(player)), (Look(player).status, Look(player).owner.ID));
        Assert.Equal("Away_area_taken", Assert.Single(player.Ask(new PastNewsReq()).news).text);

        long gold = player.Player.Assets.Gold;
        player.Pass(2 * Hour);
        double anHour = player.Player.Tables.Get<CUnionWarBuilding>(Hollow + 100).Yield[0].Val * Hour * 1000;
        Assert.InRange(Look(player).troops[0].asset + Look(player).troops[0].speed * 2 * Hour * 1000, 2 * anHour, 6 * anHour);
        long minutes = player.Player.Eras.Tallies.GetValueOrDefault(Deed.GatheringMinutes);
        Assert.InRange(minutes, 60, 120); // The line-up is full before the two hours are over.
        long points = Points();
        Assert.InRange(points, 2 * anHour, 6 * anHour);
        player.Send(new RecallMarchReq { entityID = player.Player.Marches.All[0].Id });
        PassUntil(player, () => player.Player.Lineups.All[0].IsAtHome);
        Assert.InRange(player.Player.Assets.Gold - gold, 2 * anHour, 6 * anHour);
        Assert.Equal(minutes, player.Player.Eras.Tallies[Deed.GatheringMinutes]);
        Assert.Equal(points, Points());
        Assert.Equal(AllianceOf(player), Look(player).owner.ID);

        long Points() =>
            player.Ask(new RankListReq { key = new() { typ = RankTypeUnionWarPoint, ID = AllianceOf(player) } }).selfRank.score;
    }

    [Fact]
    public void A_friend_joining_line_ups_that_finished_yesterday_doesnt_change_todays_progress()
    {
        var player = Taking();
        player.Pass(Hour + 1);
        player.Pass(24 * Hour);
        long minutes = player.Player.Eras.Tallies[Deed.GatheringMinutes];
        player.Player.Raise(new StageWon(player.Player.Progress.Stage));
        var today = new Dictionary<Deed, long>(player.Player.AllianceTasks.Tallies);
        Assert.NotEmpty(today);

        var friend = Ready(player.Ally());
        March(friend);
        PassUntil(player, () => Look(player).troops.Exists(troop => troop.troopID == friend.Player.Marches.All[0].Id));
        player.Pass(1);

        Assert.Equal(today, player.Player.AllianceTasks.Tallies);
        player.Send(new RecallMarchReq { entityID = player.Player.Marches.All[0].Id });
        Assert.Equal(minutes, player.Player.Eras.Tallies[Deed.GatheringMinutes]);
    }

    [Fact]
    public void Neighbours_defend_an_area_at_least_as_well_as_the_guards_before_them()
    {
        var player = Fighter();
        for (int day = 0; day < 2; day++)
        {
            player.LogIn();
            var held = player.Ask(new UnionWarReq()).centralCities
                .Where(city => city.status == CentralCityStatusOccupied).ToArray();
            Assert.NotEmpty(held);
            var areas = player.Feature<AreaFeature>();
            Assert.All(held, city => Assert.True(city.power >= areas.PowerOf(areas.BuildingOf(areas.Find(city.entityID)!))));

            // Badly hurt defenders are replaced on the next day.
            foreach (var city in held)
                player.Feature<StrongholdFeature>().ApplyLosses(city.entityID, .9, player.Player.NowMilliseconds);
            player.Pass(24 * Hour);
        }
    }

    [Fact]
    public void A_line_up_brings_home_exactly_the_amount_shown_in_the_areas_window()
    {
        var player = Taking();
        player.Pass(Hour + 1);
        player.Pass(8 * Hour);
        var told = Look(player).troops.Single(troop => troop.troopID == player.Player.Marches.All[0].Id);
        Assert.True(told.endTime < player.Player.NowMilliseconds);

        long gold = player.Player.Assets.Gold;
        player.Send(new RecallMarchReq { entityID = player.Player.Marches.All[0].Id });
        PassUntil(player, () => player.Player.Lineups.All[0].IsAtHome);

        Assert.Equal(told.load, player.Player.Assets.Gold - gold, tolerance: 1L);
    }

    [Fact]
    public void Leaving_an_area_too_early_yields_nothing_and_the_guards_return()
    {
        var player = Taking();
        player.Send(new RecallMarchReq { entityID = player.Player.Marches.All[0].Id });

        Assert.Equal(CentralCityStatusNpc, Look(player).status);
        Assert.Equal(6_000, Look(player).power);
        Assert.Empty(player.Ask(new RankListReq { key = new() { typ = RankTypeUnionWarDamage, ID = Hollow } }).rankList);
        player.Pass(Hour);
        Assert.Equal(0, Look(player).owner.ID);
    }

    [Fact]
    public void When_another_alliance_attacks_an_area_both_sides_see_it()
    {
        var player = Taking();
        player.Pass(Hour + 1);
        var other = player.Another().LogIn().ReachAllianceStage();
        long theirs = player.Feature<NeighbourFeature>().Alliances.Select(card => card.Id).First(id => id != AllianceOf(player));
        other.Send(new JoinUnionReq { unionID = theirs });
        Assert.Equal(theirs, AllianceOf(other));
        Ready(other);
        other.AssertRefused(new NewTroopReq { action = MarchActAttack, targetID = hollow }, ErrCodeUnionWarProtecting);

        player.Pass(20 * Hour);
        player.Feature<StrongholdFeature>().RemoveLords(hollow, _ => true);
        var defender = player.Player.Lineups.All[0];
        defender.Soldiers = defender.Soldiers.ToDictionary(kind => kind.Key, _ => 1L);
        foreach (var hero in player.Player.Heroes.All) hero.power = 1;
        March(other, MarchActAttack);
        PassUntil(other, () => Look(other).troops.Count > 0 && player.Feature<StrongholdFeature>().Peek(hollow).FightEnds == 0
            && other.Player.Marches.All is [{ Stage: not MarchStage.Going }]);

        bool isTaken = Look(other).currOccupyUnion == theirs;
        Assert.Equal(Look(player).ToBytes(), Look(other).ToBytes());
        Assert.Contains(player.Player.Mailbox.Letters, letter =>
            letter.title.mailCfgID == (isTaken ? ReportTemplate.StrongholdLost : ReportTemplate.StrongholdHeld));
        Assert.Contains(other.Player.Mailbox.Letters, letter =>
            letter.title.mailCfgID == (isTaken ? ReportTemplate.AttackWon : ReportTemplate.AttackLost));
    }

    [Fact]
    public void A_rally_beats_the_guards_and_stays_together()
    {
        var player = Fighter();
        March(player, MarchActRally);
        player.Pass(60);
        Assert.Equal(hollow, player.Ask(new RallyListReq()).rally.Single(rally =>
            rally.troops.Exists(troop => troop.ownerID == player.Id)).TargetDetail.ID);

        PassUntil(player, () => player.Player.Marches.All is [{ Stage: MarchStage.Garrisoned }]);
        Assert.Equal(AllianceOf(player), Look(player).currOccupyUnion);
        Assert.InRange(Look(player).troopCount, 2, 5);
        Assert.NotEmpty(player.Letters(ReportTemplate.RallyWon));
        player.AssertRefused(new NewTroopReq { action = MarchActRally, targetID = hollow, lineupIndex = 0 }, ErrCodeLineupNotInCity);
    }

    [Fact]
    public void Members_who_joined_a_rally_also_hold_the_area()
    {
        var leader = Fighter();
        var friend = Ready(leader.Ally());
        March(leader, MarchActRally);
        var rally = leader.World.Alliances.Peek<Rallies>().Running.Values.Single();
        Assert.Equal(ErrCodeSuccess, friend.Ask(new NewTroopReq { action = MarchActJoinRally, targetID = rally.Id }).errCode);
        PassUntil(leader, () => friend.Player.Marches.All is [{ Stage: MarchStage.Garrisoned }]);
        long[] players = [leader.Player.Marches.All[0].Id, friend.Player.Marches.All[0].Id];
        Assert.Equal(players, Look(leader).troops.Take(2).Select(troop => troop.troopID).Order());
        leader.Feature<StrongholdFeature>().RemoveLords(hollow, _ => true);
        Assert.Equal(players, Look(leader).troops.Select(troop => troop.troopID).Order());

        leader.Send(new RecallMarchReq { entityID = leader.Player.Marches.All[0].Id });
        Assert.Equal((AllianceOf(leader), 1), (Look(leader).currOccupyUnion, Look(leader).troopCount));
        friend.Send(new QuitUnionReq());
        Assert.Equal((0, 0), (Look(leader).currOccupyUnion, Look(leader).troopCount));
        PassUntil(leader, () => friend.Player.Lineups.All[0].IsAtHome);
    }

    [Fact]
    public void A_rally_counts_even_if_a_friend_takes_its_area_first()
    {
        var player = Fighter();
        var friend = Ready(player.Ally());
        player.Feature<AreaFeature>().Open(Hollow).GuardsLost = 5_999;
        player.Feature<AreaFeature>().Open(Hollow).HurtAt = player.Player.NowMilliseconds;
        March(friend, MarchActRally);
        March(player);

        PassUntil(friend, () => friend.Player.Marches.All is [{ Stage: MarchStage.Garrisoned }]);
        Assert.Equal(1, friend.Player.Eras.Tallies.GetValueOrDefault(Deed.Rallies));
    }

    [Fact]
    public void A_rally_continues_to_its_area_if_its_leader_leaves_the_alliance_on_the_way()
    {
        var leader = Fighter();
        var friend = Ready(leader.Ally());
        March(leader, MarchActRally);
        var rally = leader.World.Alliances.Peek<Rallies>().Running.Values.Single();
        friend.Send(new NewTroopReq { action = MarchActJoinRally, targetID = rally.Id });
        PassUntil(leader, () => friend.Player.Marches.All[0].Stage == MarchStage.Following);

        leader.Send(new QuitUnionReq());

        PassUntil(leader, () => friend.Player.Marches.All[0].Stage == MarchStage.Garrisoned && leader.Player.Marches.All.Count == 0);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_rally_against_an_area_ends_the_shields_only_when_people_hold_it(bool isHeld)
    {
        var leader = Fighter();
        var friend = Ready(leader.Ally());
        long others = leader.Feature<NeighbourFeature>().Alliances.Select(card => card.Id).First(id => id != AllianceOf(leader));
        if (isHeld)
        {
            leader.Feature<AreaFeature>().SetOwner(leader.Player, Hollow, others, leader.Player.NowMilliseconds);
            leader.Feature<AreaFeature>().Open(Hollow).PeaceUntil = 0;
        }

        March(leader, MarchActRally);
        long rally = leader.World.Alliances.Peek<Rallies>().Running.Keys.Single();
        friend.Send(new NewTroopReq { action = MarchActJoinRally, targetID = rally });

        Assert.All([leader, friend], player => Assert.Equal(isHeld, !player.Player.City.State.HasShield(player.Player.NowMilliseconds)));
        PassUntil(leader, () => leader.World.Alliances.Peek<Rallies>().Running.Count == 0);
        int[] news = isHeld ? [ReportTemplate.AttackWon, ReportTemplate.AttackLost] : [ReportTemplate.RallyWon, ReportTemplate.RallyLost];
        Assert.All([leader, friend], player =>
            Assert.Single(player.Player.Mailbox.Letters, letter => news.Contains(letter.title.mailCfgID)));
    }

    [Fact]
    public void Deleted_players_dont_appear_in_a_ranking()
    {
        var player = Fighter();
        player.Feature<StrongholdFeature>().AddDamage(hollow, (424_242, 900), (player.Id, 5));

        var ranking = player.Ask(new RankListReq { key = new() { typ = RankTypeUnionWarDamage, ID = Hollow } });

        Assert.Equal([(player.Id, 1)], ranking.rankList.Select(entry => (entry.ID, entry.place)));
    }

    [Fact]
    public void Nobody_attacks_once_all_other_alliances_are_gone()
    {
        var player = Taking();
        player.Pass(Hour + 1);
        var others = player.Feature<NeighbourFeature>().Alliances.Select(card => card.Id).Where(id => id != AllianceOf(player));
        player.World.Alliances.Get<AllianceBook>().Closed.UnionWith(others);

        player = player.Restart(secondsDown: 5 * 24 * Hour);
        player.Pass(12 * 60 + 1);

        Assert.Empty(player.Ask(new WatchTowerInfosReq()).infos);
        Assert.Equal(AllianceOf(player), Look(player).owner.ID);
    }

    [Fact]
    public void A_leader_can_abandon_an_area_and_the_members_share_what_it_stored()
    {
        var player = Taking();
        player.Pass(Hour + 1);
        player.Pass(Hour);
        player.AssertRefused(new UnionWarGiveUpReq { ID = Hollow }, ErrCodeUnionWarGiveUpLevel);

        var book = player.Feature<AllianceBookFeature>();
        book.Open(AllianceOf(player))!.Find(player.Id)!.Rank = Member.LeaderRank;
        var friend = Ready(player.Ally());
        March(friend);
        PassUntil(player, () => friend.Player.Marches.All[0].Stage == MarchStage.Garrisoned);
        long stored = Look(player).storedGold;
        friend.Received.Clear();
        Assert.NotEmpty(player.Ask(new PastNewsReq()).news);
        player.Send(new UnionWarGiveUpReq { ID = Hollow });
        Assert.Equal(ErrCodeNotReinforceTroop, friend.Got<ErrCodeNtf>().err);
        Assert.DoesNotContain("ErrCodeNtf", player.Names);
        Assert.Empty(player.Ask(new PastNewsReq()).news);
        Assert.Equal(0, player.Feature<LandFeature>().OwnerOf(Look(player).coord));
        var spoils = player.Letters(ReportTemplate.WarSpoils).Single();
        Assert.Equal(stored, spoils.content.items.Single(module => module.UnionWarPlunder != null).UnionWarPlunder!.total);
        PassUntil(player, () => player.Player.Lineups.All[0].IsAtHome);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void When_the_first_line_up_is_removed_the_next_gathers_as_fast_and_keeps_its_amount(bool fromAlliance)
    {
        var player = Fighter();
        player.Feature<AllianceBookFeature>().OpenAllianceOf(player.Id)!.Find(player.Id)!.Rank = Member.LeaderRank;
        player.Feature<AreaFeature>().SetOwner(player.Player, Hollow, AllianceOf(player), player.Player.NowMilliseconds);
        player.Pass(Hour);
        var (first, second) = (Look(player).troops[0], Look(player).troops[1]);
        Assert.True(first.speed > second.speed);
        double gathered = GatheredBy(second);

        if (fromAlliance)
            player.Send(new RemoveUnionMemberReq { targetPlayerID = player.Feature<StrongholdFeature>().Inside(hollow)[0].PersonId });
        else
            player.Send(new UnionWarKickReq { aID = Hollow, troopID = first.troopID });

        var next = Look(player).troops[0];
        Assert.Equal((second.troopID, first.speed), (next.troopID, next.speed));
        Assert.Equal(gathered, GatheredBy(next), tolerance: 1);

        double GatheredBy(CCityTroop troop) => troop.speed * (player.Player.NowMilliseconds - troop.gatherTime);
    }

    [Fact]
    public void A_driven_out_owner_can_neither_abandon_an_area_nor_remove_its_troops()
    {
        var taker = Taking();
        var owner = taker.Another().LogIn().ReachAllianceStage();
        long theirs = taker.Feature<NeighbourFeature>().Alliances.Select(card => card.Id).First(id => id != AllianceOf(taker));
        owner.Send(new JoinUnionReq { unionID = theirs });
        taker.Feature<AllianceBookFeature>().Open(theirs)!.Find(owner.Id)!.Rank = Member.LeaderRank;
        taker.Feature<AreaFeature>().Open(Hollow).OwnerId = theirs;

        owner.AssertRefused(new UnionWarGiveUpReq { ID = Hollow }, ErrCodeUnionWarGiveUpOccupy);
        owner.AssertRefused(new UnionWarKickReq { aID = Hollow, troopID = taker.Player.Marches.All[0].Id }, ErrCodeUnionWarOwnerErr);
        Assert.Equal(MarchStage.Garrisoned, taker.Player.Marches.All[0].Stage);
    }

    /// <summary>
    /// The client needs these notices for the countdown of its line-ups, and for the alliance's areas in the zoomed-out map.
    /// </summary>
    [Fact]
    public void A_player_looking_elsewhere_is_told_when_the_alliance_takes_or_loses_an_area()
    {
        var player = Taking();
        player.Ask(new WildMapViewReq { centerPos = Look(player).coord, xSpan = 50_000, zSpan = 50_000, lod = 1 });
        Assert.DoesNotContain(hollow, player.Ask(new WildMapViewReq { centerPos = new(), lod = 1 }).needDeleteEntities);

        player.Pass(Hour + 1);
        Assert.Equal(AllianceOf(player), LastSentEntity().owner.ID);

        player.Feature<AreaFeature>().Open(Hollow).OwnerId = 0;
        player.Feature<AreaFeature>().Notify(Hollow);
        Assert.Equal(0, LastSentEntity().owner.ID);

        EntityInfo LastSentEntity() => player.Received.OfType<EntitiesNtf>().SelectMany(notice => notice.entities)
            .Last(entity => entity.ID == hollow);
    }

    [Fact]
    public void A_player_disconnected_while_an_area_was_won_is_told_of_its_bonus()
    {
        var player = Taking();
        var areas = player.Feature<AreaFeature>();
        int bonus = areas.BuildingOf(areas.Rows.Single(row => row.Id == Hollow)).Property[0];

        player.Reconnect(secondsAway: Hour + 1);

        Assert.Contains(
            player.Player.Tables.Get<CUnionWarBuildingProperty>(bonus).BuffPropertyId,
            player.Received.OfType<UnionPropNtf>().SelectMany(notice => notice.propMap.Keys));
    }

    [Fact]
    public void A_closed_alliance_loses_its_areas_and_the_guards_return()
    {
        var player = Ready(TestPlayer.Founder());
        player.Feature<AreaFeature>().SetOwner(player.Player, Hollow, AllianceOf(player), player.Player.NowMilliseconds);
        Assert.Equal(AllianceOf(player), Look(player).owner.ID);
        player.Alliance.Leader.Donated = 1;
        player.Pass(Hour);

        player.Send(new DisbandUnionReq());

        Assert.Single(player.Letters(ReportTemplate.WarSpoils));
        Assert.Equal((CentralCityStatusNpc, 0), (Look(player).status, Look(player).owner.ID));
        Assert.Equal(0, player.Feature<LandFeature>().OwnerOf(Look(player).coord));
    }

    [Fact]
    public void Members_share_what_their_alliance_had_when_it_closed_however_late_they_come()
    {
        const int pack = 102001;
        var player = Ready(TestPlayer.Founder());
        player.Ally();
        player.Feature<AreaFeature>().SetOwner(player.Player, Hollow, AllianceOf(player), player.Player.NowMilliseconds);
        player.Alliance.Leader.Donated = 1;
        player.Send(new DisbandUnionReq());
        player.Pass(Hour);
        player.Feature<GiftFeature>().Deliver(player.Player, pack);

        player = player.Restart(secondsDown: 6 * 24 * Hour);

        var spoils = Assert.Single(player.Letters(ReportTemplate.WarSpoils)).content.items[0].UnionWarPlunder;
        double aDay = player.Player.Tables.Get<CUnionWarBuilding>(Hollow + 100).Yield[0].Val * 24 * Hour * 1000;
        Assert.Equal((long)(aDay / 10), spoils.total);
        Assert.Contains(
            player.Letters(EventFeature.UnclaimedLetter),
            letter => letter.title.headline.args[0].strv == "Alliance_Function_Btn_Gift");
    }

    [Fact]
    public void An_area_whose_owners_are_gone_gets_its_guards_back_when_the_attackers_leave()
    {
        var player = Taking();
        player.Feature<AreaFeature>().Open(Hollow).OwnerId = 424_242;

        player.Send(new RecallMarchReq { entityID = player.Player.Marches.All[0].Id });

        Assert.Equal(CentralCityStatusNpc, Look(player).status);
    }

    [Fact]
    public void Altars_belong_to_the_surrounding_land_and_pay_its_members()
    {
        const int goldAltar = 2004;
        var player = Fighter();
        Assert.Empty(player.Ask(new UnionAltarReq()).Altars);

        var altar = TestTables.Shipped().All<CRandomMapUnit>().First(unit => unit.BuildingId == goldAltar);
        var place = new Coord { X = altar.PositionTuple.X, Z = altar.PositionTuple.Z };
        var cell = LandFeature.CellOf(place);
        player.Pass(20 * Hour);
        player.Feature<LandFeature>().Claim(new(
            AllianceOf(player), cell, LandArea.Around(cell, 75_000, 75_000), player.Player.NowMilliseconds, IsSrc: true, IsTemp: false,
            UnionTerritoryType.Fort));
        Assert.Empty(player.Ask(new UnionAltarReq()).assets);
        player.Pass(5 * Hour);
        var answer = player.Ask(new UnionAltarReq());
        Assert.Equal(1, answer.Altars[goldAltar]);
        Assert.Equal(100, Assert.Single(answer.assets).val);

        long gold = player.Player.Assets.Gold;
        player.Send(new UnionAltarCollectReq());
        Assert.Equal(gold + 100, player.Player.Assets.Gold);
        player.Pass(300);
        Assert.Empty(player.Ask(new UnionAltarReq()).assets);
        player.AssertRefused(new UnionAltarCollectReq(), ErrCodeConditionFailed);

        // Each piece of gold takes three minutes to produce. Frequent collecting must not discard partial progress.
        for (int i = 0; i < 10; i++)
        {
            player = player.Restart(secondsDown: 700);
            player.Send(new UnionAltarCollectReq());
        }

        Assert.Equal(gold + 100 + 40, player.Player.Assets.Gold);

        player.Pass(5 * Hour);
        player.Ask(new QuitUnionReq());
        var letters = player.Letters(EventFeature.UnclaimedLetter);
        Assert.True(letters.Single(letter => letter.title.headline.args[0].strv == "Alliance_altars").haveAttachment);
    }

    [Fact]
    public void Neighbours_attack_once_a_day_while_the_player_watches_or_the_night_after()
    {
        const int visit = Hour / 2, untilWarned = 12 * 60 + 1;
        var player = Taking();
        PassUntilEvening(player);

        int seen = 0, atNight = 0;
        for (int evening = 0; evening < 12; evening++)
        {
            RecaptureArea(player);
            player = player.Restart(secondsDown: 24 * Hour - visit);
            var night = RaidReports(player);
            Assert.InRange(night.Length, 0, 1);
            Assert.All(night, report => Assert.InRange(DateTimeOffset.FromUnixTimeMilliseconds(report.createdAt).LocalDateTime.Hour, 0, 5));

            RecaptureArea(player);
            player.Pass(untilWarned);
            bool isWarned = player.Ask(new WatchTowerInfosReq()).infos is [_];
            player.Pass(visit - untilWarned);
            Assert.Equal(isWarned ? 1 : 0, RaidReports(player).Length);
            seen += RaidReports(player).Length;
            atNight += night.Length;
        }

        Assert.InRange(seen, 3, 9);
        Assert.InRange(atNight, 3, 9);
        Assert.InRange(seen + atNight, 10, 12);
    }

    [Fact]
    public void While_the_game_stays_open_neighbours_keep_attacking_and_take_each_others_areas()
    {
        const int days = 12;
        var player = Taking();
        PassUntilEvening(player);
        var former = Owners();

        int raids = 0;
        for (int day = 0; day < days; day++)
        {
            PassAndCountRaids((player.Player.EndOfDay - player.Player.Now).TotalSeconds - 1);
            PassAndCountRaids(1, 12 * 60, Hour);
        }

        // If the server's midnight falls into the player's night, the attack of the new day may replace that of the night.
        Assert.InRange(raids, days / 2, days + 1);
        Assert.NotEqual(former, Owners());

        void PassAndCountRaids(params double[] steps)
        {
            RecaptureArea(player);
            foreach (double step in steps) player.Pass(step);
            raids += RaidReports(player).Length;
        }

        long[] Owners() => [.. player.Feature<AreaFeature>().Rows.Select(row => row.Id).Except([Hollow])
            .Select(area => player.Feature<AreaFeature>().Peek(area).OwnerId)];
    }

    [Fact]
    public void All_players_of_an_alliance_are_warned_of_an_attack_on_its_area_until_it_is_over()
    {
        var player = Taking();
        var ally = player.Ally();
        PassUntilEvening(player);
        RecaptureArea(player);
        ally.Received.Clear();
        long day = Enumerable.Range(1, 50).Select(later => player.Player.Day + later)
            .First(day => FixedDice.Roll("raid", player.Id, day) >= .5);

        // Both have played past midnight, so each schedules the raid.
        foreach (var member in new[] { player, ally }) member.Player.Schedule(new AreaRaidComes(day), player.Player.Now);

        // The defender has just fought elsewhere, and will have recovered before the attack.
        var (best, now) = (player.Player.Lineups.All[0], player.Player.NowMilliseconds);
        player.Feature<LineupHealthFeature>().ApplyLosses(player.Player, best, loss: .9, now, isDeadly: false);

        player.Pass(1);
        Assert.Equal([hollow], ally.Got<WatchTowerNtf>().watchTowers.Keys);
        Assert.All([player, ally], member => Assert.Equal(hollow, Assert.Single(member.Ask(new WatchTowerInfosReq()).infos).targetID));
        long told = player.Ask(new WatchTowerInfosReq()).infos[0].power;

        player.Pass(3 * 60);
        Assert.Empty(ally.Got<WatchTowerNtf>().watchTowers);
        PassUntil(player, () => RaidReports(player) is not []);
        long fought = player.Player.Stories.Kept[^1].Attackers.Sum(attacker => attacker.Info.combatPower);
        Assert.InRange(fought, told - 1, told);
        player.Pass(Hour);
        Assert.Single(RaidReports(player));
    }

    [Theory]
    [InlineData(true, ReportTemplate.StrongholdHeld)]
    [InlineData(false, ReportTemplate.StrongholdLost)]
    public void A_strong_line_up_holds_an_area_at_night_and_a_lost_one_can_be_retaken_in_the_morning(
        bool staysInside, int news)
    {
        var player = Taking();
        PassUntilEvening(player);
        foreach (var hero in player.Player.Heroes.All) hero.power = 1_000_000;
        if (!staysInside)
        {
            player.Send(new RecallMarchReq { entityID = player.Player.Marches.All[0].Id });
            PassUntil(player, () => player.Player.Lineups.All[0].IsAtHome);
        }

        for (int night = 0; night < 12 && RaidReports(player) is []; night++)
            player = player.Restart(secondsDown: 24 * Hour);

        Assert.Equal(news, RaidReports(player)[0].title.mailCfgID);
        Assert.Equal(staysInside, Look(player).owner.ID == AllianceOf(player));
        if (!staysInside) March(player, MarchActAttack);
    }

    [Fact]
    public void A_member_who_loses_an_area_after_a_week_keeps_their_share_of_that_week()
    {
        var player = Fighter();
        long monday = AreaWeek.StartOf(AreaWeek.Of(player.Player.NowMilliseconds) + 1);
        player.Pass((monday - player.Player.NowMilliseconds) / 1000.0 - Hour);
        player.Feature<AreaFeature>().SetOwner(player.Player, Hollow, AllianceOf(player), monday - 3 * 24 * Hour * 1000L);
        player.Player.AreaPoints.Add(500, AreaWeek.Of(monday) - 1);
        foreach (var hero in player.Player.Heroes.All) hero.power = 1_000_000;
        long others = player.Feature<AllianceBookFeature>().AlliancesWithoutPlayers.First().Id;
        player.Player.Schedule(new AreaRaidArrives(Hollow, others), monday + 2 * Hour * 1000L);

        player = player.Restart(secondsDown: 6 * Hour);

        Assert.Equal(others, Look(player).owner.ID);
        Assert.Single(player.Letters(ReportTemplate.WarWeek));
    }

    [Fact]
    public void A_leaving_member_takes_their_share_of_what_the_areas_stored()
    {
        var player = Fighter();
        long week = AreaWeek.Of(player.Player.NowMilliseconds);
        player.Feature<AreaFeature>().SetOwner(player.Player, Hollow, AllianceOf(player), AreaWeek.StartOf(week));
        player.Player.AreaPoints.Add(500, week);
        long stored = Look(player).storedGold;

        player.Send(new QuitUnionReq());

        var letter = player.Letters(EventFeature.UnclaimedLetter)
            .Single(letter => letter.title.headline.args[0].strv == "Alliance_Land_Areas");
        long own = letter.content.items.Single(part => part.reward != null).reward.attachment.Single().val;
        Assert.InRange(own, stored / 10, stored / 2);
        Assert.Equal(stored, Look(player).storedGold + own);

        player.Send(new JoinUnionReq { unionID = Look(player).owner.ID });
        Assert.Equal(stored, Look(player).storedGold + own);
    }

    [Fact]
    public void Changing_the_alliance_carries_over_no_points_and_no_share_of_the_last_week()
    {
        var player = Fighter();
        long week = AreaWeek.Of(player.Player.NowMilliseconds);
        long others = player.Feature<AllianceBookFeature>().AlliancesWithoutPlayers.First().Id;
        player.Feature<AreaFeature>().SetOwner(player.Player, Hollow, others, AreaWeek.StartOf(week) - 3 * 24 * Hour * 1000L);
        player.Player.AreaPoints.Add(500, week);

        player.Send(new QuitUnionReq());
        Assert.Equal(ErrCodeSuccess, player.Ask(new JoinUnionReq { unionID = others }).errCode);
        Assert.Equal(0, player.Ask(new RankListReq { key = new() { typ = RankTypeUnionWarPoint, ID = others } }).selfRank.score);

        player.Player.AreaPoints.Add(500, week);
        player.Alliance.Find(player.Id)!.Donated = 500;
        player.LogIn();
        Assert.Empty(player.Letters(ReportTemplate.WarWeek));
    }

    /// <summary>Waits until the alliance owns the area, its protection has ended and it is evening.</summary>
    static void PassUntilEvening(TestPlayer player)
    {
        const int evening = 19;
        player.Pass(Hour + 1);
        player.Pass(24 * Hour);
        player.Pass((24 + evening) * Hour - player.Player.Now.LocalDateTime.TimeOfDay.TotalSeconds);
        player.Player.Mailbox.Letters.Clear();
    }

    static void RecaptureArea(TestPlayer player)
    {
        long dayBefore = player.Player.NowMilliseconds - 24 * Hour * 1000L;
        player.Feature<StrongholdFeature>().SendAllHome(hollow, dayBefore);
        player.Feature<AreaFeature>().SetOwner(player.Player, Hollow, AllianceOf(player), dayBefore);
        player.Player.Mailbox.Letters.Clear();
    }

    [Fact]
    public void A_map_with_a_file_of_its_own_has_its_altars_where_that_says()
    {
        string altar = string.Join('\t', 7, 2, 2001, """{"x":1000000,"z":2000000}""");
        var source = new SourceWithExtraFile(TableSet.PositionsFile(7), new string('\n', Table.HeaderLines) + altar);

        var player = TestPlayer.Stranger(new TableSet(source).With(new CMapSize { Id = 1, RandomUnit = 7 }));

        Assert.Equal([1000], LandAltarFeature.AltarsIn(player.World.Tables).Select(altar => altar.IntPos.X));
    }

    /// <summary>Returns the reports about attacks on areas, without those about the throne.</summary>
    static Mail[] RaidReports(TestPlayer player) =>
    [
        .. player.Player.Mailbox.Letters
            .Where(letter => letter.title.mailCfgID is ReportTemplate.StrongholdHeld or ReportTemplate.StrongholdLost)
            .Where(letter => player.Feature<AreaFeature>().Rows.Any(row =>
                letter.title.headline.args[1].coordv.DistanceTo(AreaFeature.PositionOf(row)) < 1)),
    ];

    /// <summary>The shipped tables plus one more file.</summary>
    sealed class SourceWithExtraFile(string path, string text) : ITableSource
    {
        readonly FolderTableSource shipped = new(Repo.Content);

        public Stream? Open(string wanted) =>
            wanted == path ? new MemoryStream(System.Text.Encoding.UTF8.GetBytes(text)) : shipped.Open(wanted);
    }
}
