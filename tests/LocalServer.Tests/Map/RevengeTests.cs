namespace LocalServer.Tests;

public class RevengeTests
{
    /// <summary>Returns a player whose city has lost its first shield.</summary>
    static TestPlayer Settled()
    {
        var player = TestPlayer.New().Settle(30);
        player.Pass(9 * 3600);
        return player;
    }

    [Fact]
    public void A_neighbour_whose_city_burns_takes_no_revenge_before_it_is_repaired()
    {
        var player = Settled();
        var cities = player.Feature<CityFeature>();
        var victim = player.Feature<NeighbourFeature>().Of(1001).MinBy(lord => cities.HomeOf(lord).DistanceTo(player.Player.City.Place!))!;
        cities.Change(victim.Id, state => state.Damaged(player.Player.NowMilliseconds));
        player.Player.Raise(new AvengerLeaves(victim.Id));
        long avenger = player.Player.Revenge.Army!.NeighbourId;
        Assert.NotEqual(victim.Id, avenger);
        Assert.Equal(1001, player.Feature<AllianceBookFeature>().AllianceIdOf(avenger));

        var free = player.Feature<NeighbourFeature>().All.First(lord => lord.Alliance == null);
        player.Player.Revenge.Army = null;
        cities.Change(free.Id, state => state.Damaged(player.Player.NowMilliseconds));
        player.Player.Raise(new AvengerLeaves(free.Id));
        Assert.Null(player.Player.Revenge.Army);
        player.Pass(3600);
        Assert.Equal(free.Id, player.Player.Revenge.Army!.NeighbourId);
    }

    [Fact]
    public void An_avenger_is_never_stronger_than_a_scout_would_report()
    {
        var player = Settled();
        player.World.Shared.Get<PlayersRoad>().Reach(30, player.World.Now);
        player.Pass(4 * 24 * 3600);
        var defence = player.Feature<DefenceFeature>();
        long own = player.Feature<LineupStrengthFeature>()
            .PowerOf(player.Player, player.Player.Lineups.All[0], player.Player.NowMilliseconds);

        var victims = player.Feature<NeighbourFeature>().All.Where((_, index) => index % 10 == 0).ToList();
        foreach (var victim in victims)
        {
            player.Player.Revenge.Army = null;
            player.Player.Raise(new AvengerLeaves(victim.Id));

            var army = player.Player.Revenge.Army!;
            Assert.InRange(army.Strength, 1, defence.Of(army.NeighbourId, player.Player.NowMilliseconds).Strength);
            if (victim.Alliance != null) Assert.InRange(army.Strength, .7 * own - 1, 1.1 * own);
        }

        Assert.Contains(victims, victim => victim.Alliance == null);
    }

    [Fact]
    public void Joining_the_attacked_alliance_ends_its_revenge()
    {
        var player = Settled();
        var book = player.Feature<AllianceBookFeature>();
        long alliance = book.Ids.First(id => !book.Find(id)!.IsOnRequest);
        var victim = player.Feature<NeighbourFeature>().Of(alliance).First();
        player.Player.Raise(new AvengerLeaves(victim.Id));
        player.Player.Schedule(new AvengerLeaves(victim.Id), player.Player.Now.AddHours(2));
        player.Player.Revenge.LastDay = player.Player.Day;
        player.Pass(60);
        Assert.Single(player.Ask(new WatchTowerInfosReq()).infos);
        Assert.Null(player.Feature<RevengeFeature>().AvengerFor(player.Player, victim.Id));

        player.Send(new JoinUnionReq { unionID = alliance });

        Assert.Empty(player.Got<WatchTowerNtf>().watchTowers);
        Assert.True(player.Player.Revenge.Army!.IsHomeward);
        player.Pass(61);
        Assert.Null(player.Player.Revenge.Army);
        player.Send(new QuitUnionReq());
        for (int minute = 0; minute < 180; minute++)
        {
            player.Pass(60);
            Assert.Null(player.Player.Revenge.Army);
        }

        // A new attack can be avenged again.
        Assert.NotNull(player.Feature<RevengeFeature>().AvengerFor(player.Player, victim.Id));
    }

    [Theory]
    [InlineData(9)]
    [InlineData(15)]
    public void A_player_who_cant_join_an_alliance_yet_suffers_no_revenge(int stage)
    {
        var player = TestPlayer.AtStage(stage);
        player.Pass(9 * 3600);
        var victim = player.Feature<NeighbourFeature>().All[0];
        var told = player.Ask(new DealingsReq { playerID = victim.Id });
        Assert.Equal("", told.avenger);
        Assert.True(told.chance > 0);

        player.Send(new NewTroopReq { action = MarchActAttack, targetID = MapIds.CityOf(victim.Id) });
        Assert.Equal(ErrCodeSuccess, player.Got<NewTroopAck>().errCode);
        player.Pass(3600);
        Assert.True(Assert.Single(player.Ask(new DealingsReq { playerID = victim.Id }).fights).isWin);

        for (int minute = 0; minute < 13 * 60; minute++)
        {
            player.Pass(60);
            Assert.Null(player.Player.Revenge.Army);
        }
    }

    [Fact]
    public void No_alarm_is_raised_for_an_attack_that_ended_while_the_machine_slept()
    {
        var player = Settled();
        player.Player.Schedule(new AvengerLeaves(player.Feature<NeighbourFeature>().All[0].Id), player.Player.Now.AddHours(1));

        player.Pass(5 * 3600);

        Assert.NotEmpty(player.Received.OfType<WatchTowerNtf>());
        Assert.DoesNotContain(player.Received.OfType<SelfProcessNtf>(), notice => notice.tp == SelfProcessTp.SelfProc_BeAttackWarn);
    }

    [Fact]
    public void Allies_of_an_attacked_neighbour_take_revenge_within_a_day_and_after_an_alarm()
    {
        var player = TestPlayer.New(TestPlayer.AllUnlocked()).Settle(30);
        player.Player.Assets[Cfg.AssetType.Vm, Cfg.CfgConst.FoodId] = 2000; // half of it is protected
        player.Pass(9 * 3600);

        player.Send(new NewTroopReq { action = MarchActAttack, targetID = MapIds.CityOf(player.Feature<NeighbourFeature>().All[0].Id) });
        Assert.Equal(ErrCodeSuccess, player.Got<NewTroopAck>().errCode);

        List<long> alarms = [];
        List<string> attackers = [];
        int fights = 0;
        for (int minute = 0; minute < 13 * 60; minute++)
        {
            player.Pass(60);
            attackers.AddRange(player.Received.OfType<SelfProcessNtf>().Where(notice => notice.tp == SelfProcessTp.SelfProc_BeAttackWarn)
                .Select(notice => notice.args[0]));
            fights += player.Received.OfType<BattleResultNtf>().Count(result => result.defID == MapIds.CityOf(player.Player.Id));
            foreach (var notice in player.Received.OfType<WatchTowerNtf>().ToArray())
            {
                alarms.Add(notice.watchTowers.Count);
                if (notice.watchTowers.Count == 0) continue;

                Assert.InRange(notice.watchTowers.Values.Single() - player.Player.NowMilliseconds, 540_000, 600_000);
                Assert.NotEmpty(player.Ask(new MapUnitReq { entityIDs = [.. notice.watchTowers.Keys] }).entities);
                player.AssertRefused(
                    new NewTroopReq { action = MarchActAttack, targetID = notice.watchTowers.Keys.Single() }, ErrCodeTargetCoordChange);
            }
        }

        Assert.Equal([1, 0], alarms);
        Assert.NotNull(player.Feature<PeopleFeature>().FindPerson(Assert.Single(attackers)));
        Assert.Equal(1, fights);
        Assert.Null(player.Player.Revenge.Army);
        var letter = Assert.Single(
            player.Player.Mailbox.Letters, letter => letter.title.mailCfgID is ReportTemplate.DefenceWon or ReportTemplate.DefenceLost);
        bool lost = letter.title.mailCfgID == ReportTemplate.DefenceLost;
        const int gift = 300;
        Assert.Equal(lost ? 1900 + gift : 2000, player.Player.Assets[Cfg.AssetType.Vm, Cfg.CfgConst.FoodId]);
        Assert.Equal(lost, player.Player.City.State.WholeAt > 0);
        var told = letter.content.items.Single(module => module.plunder != null).plunder;
        Assert.Equal(lost ? 100 : 0, told.DefenderRss.Sum(good => good.val));
    }
}
