namespace LocalServer.Tests;

public class CityTests
{
    const int Shield = 21113004, RelocationItem = 11114417;

    /// <summary>Returns a player with a strong line-up and a city, in a world with all features unlocked.</summary>
    static TestPlayer Settled(TestPlayer? beside = null, string device = "other")
    {
        var player = beside?.Another(device).LogIn()
            ?? TestPlayer.New(TestPlayer.AllUnlocked(new CR8Sence { Id = 13121001, ExclusionRadius = 4000 }));
        return player.Settle(30, heroLevel: 30, Amount.Diamonds(1000));
    }

    static void Attack(TestPlayer player, long personId) =>
        player.Send(new NewTroopReq { action = MarchActAttack, targetID = MapIds.CityOf(personId) });

    static WildMapViewReq Around(Coord middle) => new() { centerPos = middle, xSpan = 100_000, zSpan = 100_000, lod = 1 };

    /// <summary>Returns a spot near the place with enough room for the player's city.</summary>
    static Coord FreeSpotNear(Coord place, TestPlayer player) => player.Feature<GroundFeature>()
        .FindFreeNear(place, 5, spot => player.Feature<MapViewFeature>().HasRoom(player.Player, spot, 5))!;

    static void Pass(TestPlayer player, int seconds)
    {
        for (int second = 0; second < seconds; second++) player.Pass(1);
    }

    [Fact]
    public void No_city_is_placed_on_a_summoned_monster()
    {
        const int golem = Cfg.NpcTroopClass.RuinMonster;
        var player = Settled();
        var newcomer = player.Another("other").LogIn().Reach(9);
        var wanted = player.Feature<CityFeature>().FindPlace(newcomer.Player)!;
        player.Feature<WildFeature>().Place(wanted, golem, level: 1, TimeSpan.FromHours(1));

        newcomer.Send(new NewMapCityReq());

        Assert.InRange(newcomer.Player.City.Place!.DistanceTo(wanted), 5, 60);
    }

    [Fact]
    public void A_city_on_forbidden_ground_is_moved_at_the_next_login()
    {
        var player = Settled();
        var ground = player.Feature<GroundFeature>();
        var home = player.Player.City.Place!;
        var wood = Enumerable.Range(1, 500).Select(step => home.Moved(4 * step, 0)).First(place => !ground.IsFree(place, 3));
        player.Player.City.Place = wood;

        player.Restart();

        var place = player.Player.City.Place!;
        Assert.True(ground.IsFree(place, 3));
        Assert.InRange(place.DistanceTo(wood), 1, 100);
        Assert.Equal(place.WorldPosition, player.Got<CityNtf>().city.coord.WorldPosition);
    }

    [Fact]
    public void The_loot_matches_what_the_scout_reported()
    {
        var player = Settled();
        player.World.Shared.Get<PlayersRoad>().Reach(30, player.World.Now);
        player.Pass(4 * 24 * 3600);
        var neighbour = player.Feature<NeighbourFeature>().All.First(one => one.StageAt(player.World.Now) is > 13 and < 20);

        var look = new NewScoutReq { targetID = MapIds.CityOf(neighbour.Id) };
        var report = player.Ask(look).info;

        // While the report is fresh, scouting again returns the same one for free.
        Assert.Equal(report.ToBytes(), player.Ask(look).info.ToBytes());
        Attack(player, neighbour.Id);
        Assert.Equal(ErrCodeSuccess, player.Got<NewTroopAck>().errCode);
        Pass(player, 600);

        var food = Assert.Single(report.assets);
        Assert.Equal(food.val, player.Player.Assets[food.typ, food.ID]);
        Assert.NotEmpty(player.Letters(ReportTemplate.AttackWon));

        // The letter keeps the scout's report, with the time at which the scout saw the city.
        var letter = player.Letters(ReportTemplate.Scouted).Single();
        Assert.Equal(report.timestamp, letter.createdAt);
        Assert.Equal((neighbour.Name, food.val), (
            letter.content.items[0].scoutPlayer.playerName, letter.content.items[^1].plunder.DefenderRss.Single().val));
        Assert.Equal(1, player.Player.Describe().unifyInfo.scoutNum);

        // A beaten city has a shield for two hours.
        Attack(player, neighbour.Id);
        Assert.Equal(ErrCodeTargetInShieldCanNotAttack, player.Got<NewTroopAck>().errCode);
        Assert.Equal(report.ToBytes(), Assert.Single(player.Restart().Ask(new ScoutListReq()).infos).ToBytes());
    }

    [Fact]
    public void After_some_attacks_in_a_day_other_neighbours_hide_most_of_their_resources()
    {
        var player = Settled();
        player.World.Shared.Get<PlayersRoad>().Reach(30, player.World.Now);
        player.Pass(4 * 24 * 3600);
        var neighbours = player.Feature<NeighbourFeature>().All.Where(one => one.StageAt(player.World.Now) is > 13 and < 20).ToList();
        var loot = player.Feature<LootFeature>();
        long Loot() => loot.Of(player.Player, neighbours[^1].Id).Single().Val;

        long all = Loot();
        player.Player.RaidsToday.Count = (int)player.Player.Tables.Get<CR8Config>(LootFeature.RaidLimitRow).Val - 1;
        Assert.Equal(all, Loot());
        Attack(player, neighbours[0].Id);
        List<ErrCode> told = [];
        for (int second = 0; second < 600; second++)
        {
            player.Pass(1);
            told.AddRange(player.Received.OfType<ErrCodeNtf>().Select(notice => notice.err));
        }

        Assert.Equal([ErrCodeStoresHidden], told);
        Assert.Equal(all / 5.0, Loot(), tolerance: 1);
        player.Pass(24 * 3600);
        Assert.Equal(all, Loot());
    }

    [Fact]
    public void A_neighbour_who_repelled_an_attack_is_weaker_until_their_soldiers_recover()
    {
        var player = Settled();
        var defence = player.Feature<DefenceFeature>();
        long own = player.Feature<LineupStrengthFeature>()
            .PowerOf(player.Player, player.Player.Lineups.All[0], player.Player.NowMilliseconds);
        var victim = player.Feature<NeighbourFeature>().All.Where(one => StrengthOf(one) > 1.3 * own).MinBy(StrengthOf)!;
        long before = StrengthOf(victim), least = before;

        Attack(player, victim.Id);
        for (int second = 0; second < 900; second++)
        {
            player.Pass(1);
            least = Math.Min(least, StrengthOf(victim));
        }

        Assert.InRange(least, .1 * before, .9 * before);
        Assert.InRange(StrengthOf(victim), before, 1.1 * before);

        long StrengthOf(Neighbour one) => defence.Of(one.Id, player.Player.NowMilliseconds).Strength;
    }

    [Fact]
    public void Strong_neighbours_carry_no_resources_that_the_attacker_cant_use_yet()
    {
        var player = Settled();
        player.World.Shared.Get<PlayersRoad>().Reach(60, player.World.Now);
        player.Pass(4 * 24 * 3600);
        var strongest = player.Feature<NeighbourFeature>().All.MaxBy(one => one.StageAt(player.World.Now))!;

        int food = Cfg.CfgConst.FoodId;
        int wood = Cfg.CfgConst.WoodId;
        int crystal = Cfg.CfgConst.CrystalId;
        Assert.Equal([food], GoodsAt(stage: 28));
        Assert.Equal([food, wood], GoodsAt(stage: 29));
        Assert.Equal([food, wood, crystal], GoodsAt(stage: 35));

        IEnumerable<int> GoodsAt(int stage)
        {
            player.Reach(stage);
            return player.Feature<LootFeature>().Of(player.Player, strongest.Id).Select(good => good.Id).Order();
        }
    }

    [Fact]
    public void An_attacked_player_is_warned_until_the_attack_is_over()
    {
        var player = Settled();
        var other = Settled(beside: player);
        player.Player.Assets[Cfg.AssetType.Vm, Cfg.CfgConst.WoodId] = 2000; // half of it is protected
        player.Player.Lineups.All[0].Soldiers.Clear();
        Attack(other, player.Id);
        Assert.Equal(ErrCodeTargetInShieldCanNotAttack, other.Got<NewTroopAck>().errCode);

        long won = other.Player.Describe().unifyInfo.winNum;
        player.Pass(9 * 3600);
        player.Received.Clear();
        Attack(other, player.Id);
        Assert.Single(player.Got<WatchTowerNtf>().watchTowers);
        Assert.Equal(other.Player.Head.name, player.Ask(new WatchTowerInfosReq()).infos[0].ph.name);
        while (other.Player.Marches.All[0].Battle == null) player.Pass(1);
        Assert.Equal((PvpStatusGoOn, false), RecordOf(player, other));

        // Shield and fires begin when the fight ends.
        MapCityInfo Seen() => player.Feature<MapViewFeature>().Find(other.Player, MapIds.CityOf(player.Id))!.PlayerCity!;
        Assert.Equal((5, 0L), (Seen().armor, Seen().onShield));
        Pass(player, 60);
        Assert.Equal(4, Seen().armor);
        Assert.True(Seen().onShield > 0);

        // Each side gets its own record, and the fight counts for both.
        Assert.Equal((1, 0), (player.Player.Describe().unifyInfo.loseNum, other.Player.Describe().unifyInfo.loseNum));
        Assert.Equal(won + 1, other.Player.Describe().unifyInfo.winNum);
        Assert.Equal((PvpStatusFinish, false), RecordOf(player, other));
        Assert.Equal((PvpStatusFinish, true), RecordOf(other, player));

        // The record keeps the alliance at the time of the fight, not the one that the winner joins afterwards.
        Assert.Equal(ErrCodeSuccess, other.ReachAllianceStage().Ask(new QuickJoinUnionReq()).errCode);
        Assert.Equal("", Assert.Single(player.Ask(new PvpInfoReq()).pi).hostileUnionNickName);

        Assert.Empty(player.Ask(new WatchTowerInfosReq()).infos);
        Assert.Equal((1900, 100), (
            player.Player.Assets[Cfg.AssetType.Vm, Cfg.CfgConst.WoodId], other.Player.Assets[Cfg.AssetType.Vm, Cfg.CfgConst.WoodId]));

        // The report links to the attacker's city.
        var report = player.Letters(ReportTemplate.DefenceLost).Single();
        Assert.Equal(
            other.Player.City.Place!.X, report.content.items.Single(item => item.battleInfo != null).battleInfo.atkTroops[0].owner.pos.X);
        Assert.Equal(other.Player.City.Place!.X, report.title.headline.args[1].coordv.X);
        Assert.Equal(4, player.Ask(new CityDefenseReq()).cityDefense);
        Assert.Equal(ErrCodeSuccess, player.Ask(new CityRepairBuyReq()).errCode);
        Assert.Equal(5, player.Ask(new CityDefenseReq()).cityDefense);
    }

    /// <summary>The client shows a city as burning if it has fewer points than one without heroes at its gates.</summary>
    [Theory]
    [InlineData(0, 5)]
    [InlineData(1, 4)]
    [InlineData(7, 0)]
    public void The_map_shows_missing_defence_points_even_if_heroes_raise_the_walls(int hits, int shown)
    {
        var settled = Settled();
        var player = settled.Player;
        var state = player.City.State.WithGateBonus(player.NowMilliseconds, morePoints: 3, secondsFaster: 0);
        for (int hit = 0; hit < hits; hit++) state = state.Damaged(player.NowMilliseconds);
        player.City.State = state;

        Assert.Equal(shown, settled.Feature<MapViewFeature>().Find(player, MapIds.CityOf(player.Id))!.PlayerCity!.armor);
    }

    static (PvpStatus Status, bool HasWon) RecordOf(TestPlayer reader, TestPlayer opponent)
    {
        var battle = Assert.Single(reader.Ask(new PvpInfoReq()).pi);
        Assert.Equal((opponent.Player.Head.name, reader.Player.Head.name), (battle.hostileHead.name, battle.selfHead.name));
        return (battle.status, battle.isWin);
    }

    [Fact]
    public void A_city_has_a_castle_and_a_gate_and_reports_castle_upgrades()
    {
        const int castle = 111811, gate = 111821;
        var player = Settled();
        int level = player.Player.Techs.CastleLevel;
        Assert.Equal([(castle, level), (gate, 1)],
            player.Ask(new CityReq()).city!.buildings.Select(building => (building.configID, building.level)));

        player.Player.Raise(new ResearchDone(Cfg.TechType.Castle, level));
        Assert.Equal(castle, player.Got<BuildingUpdateNtf>().building!.configID);

        var seen = Settled(player, "neighbour").Ask(new UnifyBuildingReq { IDs = [player.Id] }).infos.Single();
        Assert.All(seen.buildings, building => Assert.NotNull(building.position));
    }

    [Fact]
    public void A_shield_ends_with_the_players_own_attack_and_then_has_a_cooldown()
    {
        var player = Settled();
        player.Pass(9 * 3600);
        player.Grant(Amount.Item(Shield));

        player.Send(new UseShieldItemReq { item = new() { CfgID = Shield, count = 1 } });
        Assert.Equal(["AssetNtf", "EntitiesNtf", "UseShieldItemAck"], player.Names);
        var city = player.Got<EntitiesNtf>().entities[0].PlayerCity!;
        Assert.Equal((8 * 3600_000L, player.Player.NowMilliseconds + city.shieldTime), (city.shieldTime, city.onShield));

        // The player has no second shield, so it is bought with diamonds.
        long diamonds = player.Player.Assets.Diamonds;
        player.Send(new UseShieldItemReq { item = new() { CfgID = Shield, count = 1 } });
        Assert.Equal(diamonds - 50, player.Player.Assets.Diamonds);

        Attack(player, player.Feature<NeighbourFeature>().All[0].Id);
        Assert.False(player.Player.City.State.HasShield(player.Player.NowMilliseconds));
        player.AssertRefused(new UseShieldItemReq { item = new() { CfgID = Shield, count = 1 } }, ErrCodeWarFeverCantShield);
    }

    [Fact]
    public void Energy_pays_for_shields_until_it_runs_out_and_regenerates_in_two_days()
    {
        var player = Settled();
        var (time, energy) = player.Player.Tables.EnergyShields.First();
        ActiveShieldReq shield = new() { energyUsage = energy };
        long end = player.Player.City.State.ShieldEnd;

        player.AssertRefused(new ActiveShieldReq { energyUsage = 1 }, ErrCodeEnergyGaugeUsageNotMatch);
        player.AssertRefused(new ActiveShieldReq(), ErrCodeEnergyGaugeUsageNotMatch);
        for (int paid = energy; paid <= 100; paid += energy)
            Assert.Equal(ErrCodeSuccess, player.Ask(shield).errCode);
        player.AssertRefused(shield, ErrCodeAssetCountEnergyGauge);
        Assert.Equal((end + 100 / energy * time, 0), (player.Player.City.State.ShieldEnd, Energy()));

        player.Restart(secondsDown: 2 * 86400);
        Assert.Equal(100, Energy());
        Attack(player, player.Feature<NeighbourFeature>().All[0].Id);
        player.AssertRefused(shield, ErrCodeWarFeverCantShield);
        Assert.Equal(100, Energy());

        long Energy() => player.Player.Assets[Cfg.AssetType.Recover, Cfg.RecoverType.Energy];
    }

    [Fact]
    public void Near_the_throne_no_shield_can_be_put_up()
    {
        var player = Settled();
        player.Grant(Amount.Item(Shield));
        var throne = TestTables.Shipped().All<CKingWarBuilding>()[0];
        var place = new Coord { X = throne.CoordX * 1000, Z = throne.CoordY * 1000 };

        player.Player.City.Place = place.Moved(30, 0);
        player.AssertRefused(new UseShieldItemReq { item = new() { CfgID = Shield, count = 1 } }, ErrCodeCheckThroneInRange);
        Assert.Equal(1, player.Player.Assets[Cfg.AssetType.Item, Shield]);

        player.Player.City.Place = place.Moved(90, 0);
        Assert.Equal(ErrCodeSuccess, player.Ask(new UseShieldItemReq { item = new() { CfgID = Shield, count = 1 } }).errCode);

        // The shield ends if the city moves close to the throne.
        player.Send(new TeleportCityReq { pos = new() { position = FreeSpotNear(place.Moved(20, 0), player) } });
        Assert.Equal(ErrCodeSuccess, player.Got<TeleportCityAck>().errCode);
        Assert.False(player.Player.City.State.HasShield(player.Player.NowMilliseconds));
    }

    [Fact]
    public void New_players_with_a_shield_dont_settle_near_the_throne()
    {
        var player = Settled();
        var throne = ThroneLandFeature.PositionOf(player.World.Tables.All<CKingWarBuilding>()[0]);
        player.Send(new TeleportCityReq { pos = new() { position = FreeSpotNear(throne.Moved(20, 0), player) } });
        Assert.Equal(ErrCodeSuccess, player.Got<TeleportCityAck>().errCode);

        // A new player settles nearby, but far enough from the throne to keep their first shield.
        var other = Settled(beside: player);
        Assert.True(other.Player.City.State.HasShield(other.Player.NowMilliseconds));
        Assert.False(other.Feature<ThroneLandFeature>().Contains(other.Player.City.Place!));

        // No neighbour lives there, as they would have no shield and be open to attack all day.
        var homes = player.Feature<NeighbourFeature>().All.Select(player.Feature<CityFeature>().HomeOf);
        Assert.DoesNotContain(homes, player.Feature<ThroneLandFeature>().Contains);

        player.Player.Lineups.All[0].Soldiers.Clear();
        Attack(other, player.Id);
        while (other.Player.Marches.All is not []) other.Pass(1);
        Assert.Equal(4, player.Ask(new CityDefenseReq()).cityDefense);
        Assert.False(player.Player.City.State.HasShield(player.Player.NowMilliseconds));
    }

    [Fact]
    public void A_city_without_walls_can_be_rebuilt_and_returning_line_ups_find_it()
    {
        var player = Settled();
        var den = player.Player.City.Place!.Moved(40, 0);
        player.Send(new NewTroopReq { action = MarchActMove, endCoord = den });
        player.Pass(20);
        player.Feature<CityFeature>()
            .Change(player.Player.Id, state => state with { WholeAt = player.Player.NowMilliseconds + 5 * 3600_000 });
        player.Send(new RecallMarchReq { entityID = player.Player.Marches.All[0].Id });

        var answer = player.Ask(new CityReSetReq());
        Assert.Equal((ErrCodeSuccess, 5), (answer.errCode, player.Ask(new CityDefenseReq()).cityDefense));
        Assert.Equal(answer.coord.X, player.Player.Marches.All[0].Order.Place.X);
        player.Pass(600);
        Assert.Empty(player.Player.Marches.All);

        // The second request is refused, but the server also notifies the client that the city is standing. Otherwise the client would keep
        // sending the request.
        player.Received.Clear();
        player.Send(new CityReSetReq());
        Assert.Equal((ErrCodeCityIsExist, 5), (player.Got<CityReSetAck>().errCode, player.Got<CityDefenseNtf>().curValue));
    }

    [Fact]
    public void A_moving_city_is_seen_leaving_and_landing_by_players_looking_at_either_place()
    {
        var player = Settled();
        var here = Settled(player, "here");
        var there = Settled(player, "there");
        var elsewhere = Settled(player, "elsewhere");
        var old = player.Player.City.Place!;
        var target = FreeSpotNear(old.Moved(300, 0), player);
        here.Send(Around(old));
        there.Send(Around(target));
        elsewhere.Send(Around(old.Moved(0, 600)));
        long diamonds = player.Player.Assets.Diamonds;
        foreach (var viewer in new[] { here, there, elsewhere }) viewer.Received.Clear();
        var move = new TeleportCityReq { pos = new() { position = target }, type = TeleportTypeFixed };

        player.Send(move);

        Assert.Equal(["AssetNtf", "TeleportCityOutNtf", "TeleportCityInNtf", "WatchTowerNtf", "CityNtf", "TeleportCityAck"], player.Names);
        Assert.Equal(["TeleportCityOutNtf"], here.Names);
        Assert.Equal(["TeleportCityInNtf"], there.Names);
        Assert.Empty(elsewhere.Names);

        // After the move, a repeated request costs nothing.
        Assert.Equal(ErrCodeSuccess, player.Ask(move).errCode);
        Assert.Equal((diamonds - 200, target.X), (player.Player.Assets.Diamonds, player.Restart().Player.City.Place!.X));
    }

    [Fact]
    public void Moving_away_from_an_attack_ends_it_and_the_attacker_reads_why()
    {
        var player = Settled();
        var other = Settled(beside: player);
        player.Feature<CityFeature>().Change(player.Id, state => state with { ShieldEnd = 0 });
        player.Player.Raise(new AvengerLeaves(player.Feature<NeighbourFeature>().All[0].Id));
        Attack(other, player.Id);
        Assert.Equal(2, player.Ask(new WatchTowerInfosReq()).infos.Count);

        var free = FreeSpotNear(player.Player.City.Place!.Moved(300, 0), player);
        player.Send(new TeleportCityReq { pos = new() { position = free } });
        Assert.Empty(player.Got<WatchTowerNtf>().watchTowers);

        List<ErrCode> told = [];
        while (other.Player.Marches.All.Count > 0)
        {
            other.Pass(1);
            told.AddRange(other.Received.OfType<ErrCodeNtf>().Select(notice => notice.err));
        }

        Assert.Equal([ErrCodeTargetCoordChange], told);
    }

    [Fact]
    public void An_attacker_stopped_by_a_shield_while_the_machine_slept_is_told_even_after_it_ended()
    {
        var player = Settled();
        var neighbour = player.Feature<NeighbourFeature>().All[0];
        Attack(player, neighbour.Id);
        player.Feature<CityFeature>().Shield(neighbour.Id, player.Player.NowMilliseconds, TimeSpan.FromHours(2));

        player.Pass(10 * 3600);

        Assert.Equal(ErrCodeTargetInShieldCanNotAttack, player.Got<ErrCodeNtf>().err);
    }

    [Fact]
    public void A_city_can_only_move_to_free_ground_and_with_all_line_ups_at_home()
    {
        var player = Settled();
        var taken = player.Feature<CityFeature>().HomeOf(player.Feature<NeighbourFeature>().All[0]);
        player.AssertRefused(new TeleportCityReq { pos = new() { position = taken.Moved(4, 0) } }, ErrCodeCantTeleportBlockArea);
        player.AssertRefused(new TeleportCityReq { pos = new() { position = new() { X = 100, Z = 100 } } }, ErrCodeCantTeleportBlockArea);

        player.Send(new NewTroopReq { action = MarchActMove, endCoord = player.Player.City.Place!.Moved(50, 0) });
        player.AssertRefused(
            new TeleportCityReq { pos = new() { position = player.Player.City.Place!.Moved(9, 0) } }, ErrCodeTroopOutCantTeleport);
    }

    [Fact]
    public void A_city_cant_move_while_it_is_being_fought_for()
    {
        var player = Settled();
        player.Feature<CityFeature>().Change(player.Id, state => state with { ShieldEnd = 0 });
        player.Player.Raise(new AvengerLeaves(player.Feature<NeighbourFeature>().All[0].Id));
        var free = FreeSpotNear(player.Player.City.Place!.Moved(300, 0), player);
        var move = new TeleportCityReq { pos = new() { position = free } };

        player.Pass(602);
        player.AssertRefused(move, ErrCodeCityInBattle);

        player.Pass(20);
        player.Send(move);
        Assert.Equal(ErrCodeSuccess, player.Got<TeleportCityAck>().errCode);
    }

    [Fact]
    public void Only_the_land_of_the_players_own_alliance_accepts_an_allied_move()
    {
        const int fort = 105_000;
        var player = Settled();
        var land = player.Feature<LandFeature>();
        var target = FreeSpotNear(player.Player.City.Place!.Moved(300, 0), player);
        var center = LandFeature.CellOf(target);
        var area = LandArea.Around(center, fort, fort);
        land.Claim(new Territory(7, center, area, CreateTime: 1, IsSrc: true, IsTemp: false, UnionTerritoryType.Fort));

        var move = new TeleportCityReq { pos = new() { position = target } };
        player.AssertRefused(move, ErrCodeCannotTeleportUnionArea);
        Assert.False(player.Ask(new CoordIsUnionAreaReq { coord = target }).isUnionArea);
        Assert.Equal(7, player.Restart().Feature<LandFeature>().OwnerOf(target));

        player.Feature<LandFeature>().Withdraw(7, target);
        player.Send(move);
        Assert.Equal(ErrCodeSuccess, player.Got<TeleportCityAck>().errCode);
    }

    [Theory]
    [InlineData(0, 0, 100, 0)]
    [InlineData(1, 1, 0, 1)] // items for the alliance's own land
    [InlineData(0, 1, 0, 0)] // only the common items
    public void A_move_onto_own_alliance_land_is_cheaper_from_anywhere(int allied, int common, int diamonds, int commonLeft)
    {
        const int fort = 105_000;
        var player = Settled();
        var alliance = player.Feature<AllianceBookFeature>().Open(NeighbourFeature.FirstAllianceId)!;
        player.Feature<MembershipFeature>().Enter(alliance, player.Player);
        foreach (var (papers, count) in new[] { (RelocationItem + 1, allied), (RelocationItem, common) })
            player.Feature<AssetFeature>().Set(player.Player, Amount.Item(papers, count));
        var target = FreeSpotNear(player.Player.City.Place!.Moved(300, 0), player);
        var center = LandFeature.CellOf(target);
        var area = LandArea.Around(center, fort, fort);
        player.Feature<LandFeature>().Claim(
            new Territory(alliance.Id, center, area, CreateTime: 1, IsSrc: true, IsTemp: false, UnionTerritoryType.Fort));
        long before = player.Player.Assets.Diamonds;

        Assert.Equal(ErrCodeSuccess, player.Ask(
            new TeleportCityReq { pos = new() { position = target }, type = TeleportTypeFixed }).errCode);

        Assert.Equal(
            (before - diamonds, commonLeft), (player.Player.Assets.Diamonds, player.Player.Assets[Cfg.AssetType.Item, RelocationItem]));
    }

    [Fact]
    public void Allies_see_each_others_cities_wherever_they_look()
    {
        var player = Settled();
        var other = Settled(beside: player);
        var book = player.Feature<AllianceBookFeature>();
        var alliance = book.Open(NeighbourFeature.FirstAllianceId)!;
        int members = alliance.Members.Count;
        player.Feature<MembershipFeature>().Enter(alliance, player.Player);
        player.Received.Clear();

        other.Feature<MembershipFeature>().Enter(alliance, other.Player);

        Assert.Equal(MapIds.CityOf(other.Id), Assert.Single(player.Got<UnionEntitiesNtf>().entities).ID);
        Assert.Equal(members + 2, other.Ask(new WildMapUnionViewReq()).entities.Count);
        Assert.Equal(MapIds.CityOf(player.Id), other.Ask(new UnionMemberCityReq { targetPlayerID = player.Id }).cityID);
        other.AssertRefused(new NewScoutReq { targetID = MapIds.CityOf(player.Id) }, ErrCodeCannotScoutUnion);

        var invited = other.Ask(new UnionRandomCoordReq()).coord;
        other.Send(new TeleportCityReq { pos = new() { position = invited }, type = TeleportTypeAlly });
        Assert.Equal(ErrCodeSuccess, other.Got<TeleportCityAck>().errCode);

        long neighbour = alliance.Members.First(member => member.Rank == 1 && member.Id != player.Id && member.Id != other.Id).Id;
        player.Feature<MembershipFeature>().RemoveMember(alliance, neighbour);
        Assert.Equal([MapIds.CityOf(neighbour)], player.Got<UnionDelEntitiesNtf>().ids);
        player.Received.Clear();
        player.Feature<MembershipFeature>().Enter(alliance, neighbour);
        Assert.Equal(MapIds.CityOf(neighbour), Assert.Single(player.Got<UnionEntitiesNtf>().entities).ID);
    }

    [Fact]
    public void No_player_is_invited_to_settle_behind_a_flag_or_below_its_sign()
    {
        var player = Settled();
        var alliance = player.Feature<AllianceBookFeature>().Open(NeighbourFeature.FirstAllianceId)!;
        TestPlayer[] newcomers = [player, Settled(beside: player, "second"), Settled(beside: player, "third")];

        foreach (var newcomer in newcomers)
        {
            newcomer.Feature<MembershipFeature>().Enter(alliance, newcomer.Player);
            var invited = newcomer.Ask(new UnionRandomCoordReq()).coord;
            newcomer.Send(new TeleportCityReq { pos = new() { position = invited }, type = TeleportTypeAlly });

            Assert.Equal(ErrCodeSuccess, newcomer.Got<TeleportCityAck>().errCode);
            Assert.DoesNotContain(player.World.Alliances.Peek<LandBook>().Buildings, flag =>
                Math.Abs(invited.X - flag.Place.X) < 18_000 && invited.Z - flag.Place.Z is > -20_000 and < 12_000);
        }
    }

    [Fact]
    public void No_player_is_invited_to_settle_on_the_land_of_another_alliance()
    {
        var leader = TestPlayer.Founder();
        leader.Send(new NewMapCityReq());
        var land = leader.Feature<LandFeature>();
        var cities = leader.Feature<CityFeature>();
        var members = leader.Feature<MembershipFeature>();
        var former = leader.Feature<AllianceBookFeature>().Open(NeighbourFeature.FirstAllianceId)!;
        long member = former.Members.First(one => one.Rank == 1 && land.OwnerOf(cities.PositionOf(one.Id)!) == former.Id).Id;
        members.RemoveMember(former, member);
        members.Enter(leader.Alliance, member);

        var invited = leader.Ask(new UnionRandomCoordReq()).coord;

        Assert.Equal(0, land.OwnerOf(invited));
    }

    [Fact]
    public void Former_allies_still_see_each_others_cities()
    {
        var player = Settled();
        var other = Settled(beside: player);
        var alliance = player.Feature<AllianceBookFeature>().Open(NeighbourFeature.FirstAllianceId)!;
        foreach (var member in new[] { player, other })
        {
            member.Feature<MembershipFeature>().Enter(alliance, member.Player);
            member.Ask<WildMapViewAck>(Around(player.Player.City.Place!));
        }

        player.Received.Clear();

        // Clients forget the cities of their allies when the membership ends, so the server has to send them again.
        other.Feature<MembershipFeature>().RemoveMember(alliance, other.Id);

        Assert.Contains(MapIds.CityOf(player.Id), EntitiesSentTo(other));
        Assert.Contains(MapIds.CityOf(other.Id), EntitiesSentTo(player));

        // Entities can be in the answer or in a notice just before it.
        IEnumerable<long> EntitiesSentTo(TestPlayer viewer)
        {
            var answer = viewer.Ask<WildMapViewAck>(Around(player.Player.City.Place!));
            var told = viewer.Received.OfType<EntitiesNtf>().SelectMany(notice => notice.entities);
            return told.Concat(answer.entities).Select(city => city.ID);
        }
    }

    [Fact]
    public void Favourites_survive_a_restart_and_each_answer_contains_the_whole_list()
    {
        var player = Settled();
        var place = new Coord { X = 3600, Z = 3700 };
        player.Send(new CoordsFavoritesMarkReq { coord = place, typ = CoordsTypeEnemy, desc = "Corin" });
        var second = player.Ask(new CoordsFavoritesMarkReq { coord = place, typ = CoordsTypeFriend });
        Assert.Equal(2, second.coords.Count);

        Assert.Single(player.Ask(new CoordsFavoritesDelReq { id = second.coords[0].id }).coords);
        player.AssertRefused(
            new CoordsFavoritesMarkReq { coord = place, typ = CoordsTypeEnemy, desc = new string('x', 31) }, ErrCodeWrongParam);

        Assert.Equal(second.coords[1].id, Assert.Single(player.Restart().Ask(new CoordsFavoritesReq()).coords).id);
    }
}
