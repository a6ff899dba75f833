namespace LocalServer.Tests;

public class AmbushTests
{
    static TestPlayer Settled(TestPlayer? beside, int heroLevel) =>
        (beside?.Another().LogIn() ?? TestPlayer.New(TestPlayer.AllUnlocked())).Settle(60, heroLevel);

    static void Pass(TestPlayer player, int seconds)
    {
        for (int second = 0; second < seconds; second++) player.Pass(1);
    }

    static List<T> Hear<T>(TestPlayer player, int seconds)
    {
        List<T> heard = [];
        for (int second = 0; second < seconds; second++)
        {
            player.Pass(1);
            heard.AddRange(player.Received.OfType<T>());
        }

        return heard;
    }

    [Fact]
    public void A_citys_defenders_stay_until_the_fight_is_over()
    {
        var owner = Settled(null, 1);
        var attacker = Settled(owner, 60);
        owner.Player.City.State = new();
        var defenders = owner.Player.Lineups.All[0].HeroIds;

        attacker.Send(new NewTroopReq { action = MarchActAttack, targetID = MapIds.CityOf(owner.Id) });
        Assert.Equal(ErrCodeSuccess, attacker.Got<NewTroopAck>().errCode);
        List<List<long>> engaged = [];
        List<bool> burns = [];
        for (int second = 0; second < 300; second++)
        {
            owner.Pass(1);
            if (engaged.Count == 1) owner.Restart();
            engaged.AddRange(owner.Received.OfType<CityDefenceBattleNtf>().Select(notice => notice.IDs));
            burns.AddRange(owner.Received.OfType<CombustionStateNtf>().Select(notice => notice.isCombustion));
        }

        Assert.Equal([defenders, defenders, []], engaged); // the second notice comes after a restart
        Assert.Equal([true, true, false], burns);
    }

    [Theory]
    [InlineData(30, 5, true)]
    [InlineData(5, 30, false)]
    public void The_winner_gets_what_was_gathered(int attackersLevel, int gatherersLevel, bool attackerWins)
    {
        var gatherer = Settled(null, gatherersLevel);
        var attacker = Settled(gatherer, attackersLevel);
        var wild = gatherer.Feature<WildFeature>();
        var point = wild.FindNear(gatherer.Player.City.Place!, 800, thing => thing is { IsPoint: true, Level: 5 }).First();
        wild.Keep(point with { Deadline = gatherer.Player.NowMilliseconds + 100_000_000 });
        Amount held = gatherer.Player.Tables.Get<CR8Gather>(point.Row).Resource[0];
        long Has(TestPlayer player) => player.Player.Assets[held.Typ, held.Id];
        var (before, othersBefore) = (Has(gatherer), Has(attacker));

        gatherer.Send(new NewTroopReq { action = MarchActGather, targetID = point.Id });
        Pass(gatherer, 100);
        var scouted = attacker.Ask(new NewScoutReq { targetID = gatherer.Player.Marches.All[0].Id }).info;
        Assert.Equal((gatherer.Player.Id, gatherer.Player.Marches.All[0].Id), (scouted.playerId, scouted.targetId));
        Assert.NotEmpty(scouted.heroes);
        var gathered = gatherer.Ask(new GatherInfoReq { troopID = scouted.targetId }).detail.cur.Single();
        Assert.Equal([(gathered.ID, gathered.val)], scouted.assets.Select(loot => (loot.ID, loot.val)));

        attacker.Send(new NewTroopReq { action = MarchActAttack, targetID = point.Id });
        Assert.Equal(ErrCodeSuccess, attacker.Got<NewTroopAck>().errCode);
        var spoils = Hear<BattleResultAssetsNtf>(attacker, 120);
        Assert.Equal(attackerWins ? [held.Id] : [], spoils.SelectMany(notice => notice.dropItems).Select(item => item.ID));
        foreach (var march in gatherer.Player.Marches.All.ToArray())
            gatherer.Send(new RecallMarchReq { entityID = march.Id });
        Pass(gatherer, 120);

        Assert.Empty(gatherer.Player.Marches.All);
        Assert.Empty(attacker.Player.Marches.All);
        attacker.AssertRefused(new NewScoutReq { targetID = scouted.targetId, force = true }, ErrCodeScoutTargetDead);
        Assert.Equal((attackerWins, !attackerWins), (Has(attacker) > othersBefore, Has(gatherer) > before));
        Assert.Equal(held.Val, wild.Find(point.Id)!.Taken + held.Val - (Has(attacker) - othersBefore) - (Has(gatherer) - before));

        // A single letter lists everything that was gathered, before and after the attack.
        int expected = attackerWins ? ReportTemplate.GatheringDrivenOff : ReportTemplate.Gathered;
        var told = gatherer.Player.Mailbox.Letters.Where(letter =>
            letter.title.mailCfgID is >= ReportTemplate.Gathered and <= ReportTemplate.GatheringDrivenOff);
        Assert.Equal((expected, Has(gatherer) - before),
            told.Select(letter => (letter.title.mailCfgID, letter.content.items[0].gather.got.Sum(got => got.val))).Single());
    }

    /// <summary>The attacker may reach the resource first.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_attack_on_a_line_up_on_its_way_to_gather_meets_it_at_its_destination(bool isNearer)
    {
        var gatherer = Settled(null, 5);
        var attacker = Settled(gatherer, 30);
        var point = gatherer.Feature<WildFeature>()
            .FindNear(gatherer.Player.City.Place!, 800, thing => thing is { IsPoint: true, Level: 5 })
            .First();
        if (isNearer)
        {
            attacker.Send(new NewTroopReq { action = MarchActMove, endCoord = point.Place.Moved(8, 0) });
            Pass(attacker, 200);
        }

        gatherer.Send(new NewTroopReq { action = MarchActGather, targetID = point.Id });
        long target = gatherer.Player.Marches.All[0].Id;
        if (isNearer)
        {
            Assert.Equal(ErrCodeSuccess, attacker.Ask(new NewMarchReq
            {
                startID = attacker.Player.Marches.All[0].Id,
                action = MarchActAttack,
                targetID = target,
            }).errCode);
        }
        else
        {
            Assert.Equal(ErrCodeSuccess, attacker.Ask(new NewTroopReq { action = MarchActAttack, targetID = target }).errCode);
        }

        Pass(attacker, 400);

        Assert.NotEmpty(attacker.Letters(ReportTemplate.AttackWon));
        Assert.NotEmpty(gatherer.Letters(ReportTemplate.DefenceLost));
        attacker.AssertRefused(new NewTroopReq { action = MarchActAttack, targetID = target }, ErrCodeEntityNotFound);
    }

    /// <summary>Finds a visible line-up of a neighbour that stays where it is for at least another minute.</summary>
    static Outing FindVictim(TestPlayer player, Func<Outing, bool> suits)
    {
        var outings = player.Feature<NeighbourMarchFeature>();
        Outing? victim = null;
        for (int tries = 0; victim == null && tries < 200; tries++)
        {
            player.Pass(10);
            player.LogIn();
            var seen = player.Ask(new WildMapViewReq { centerPos = player.Player.City.Place, xSpan = 200_000, zSpan = 200_000, lod = 1 });
            victim = seen.entities.Where(entity => entity is { type: MapUnitPlayerTroop, IsMoving: false })
                .Select(entity => outings.Find(entity.ID)!)
                .FirstOrDefault(outing => outing.Return - player.Player.NowMilliseconds > 60_000 && suits(outing));
        }

        return victim!;
    }

    /// <summary>
    /// The second line-up waits for the end of the fight, and then finds no enemy. The game may be closed in the meantime.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(36_000)]
    public void Two_line_ups_sent_against_a_neighbours_line_up_beat_it_only_once(double secondsDown)
    {
        var player = Settled(null, 60);
        var lineups = player.Player.Lineups.All;
        player.Send(new LineupEditReq
        {
            list = [.. lineups[0].HeroIds.Select((hero, index) => new BuildHeroInfo { index = index, heroIDs = [hero] })],
        });
        player.Player.Lineups.Reserve += 1000;
        player.Send(new LineupQuickEditSoldiersReq());
        var victim = FindVictim(player, _ => true);

        foreach (int index in new[] { 0, 1 })
        {
            player.Send(new NewTroopReq { lineupIndex = index, action = MarchActAttack, targetID = victim.Id });
            Assert.Equal(ErrCodeSuccess, player.Got<NewTroopAck>().errCode);
            player.Pass(1);
        }

        player.PassUntil(() => player.Player.Marches.All[0].Stage == MarchStage.Fighting);
        player.Pass(2);
        var second = player.Player.Marches.All[1];
        Assert.Equal((true, MarchStage.Going), (second.Way.IsOver(player.Player.NowMilliseconds), second.Stage));

        player.Restart(secondsDown);
        Pass(player, 60);

        Assert.Single(player.Letters(ReportTemplate.AttackWon));
        Assert.Empty(player.Letters(ReportTemplate.AttackLost));
        Assert.Empty(player.Player.Marches.All);
    }

    /// <summary>The fight begins just before the line-up would turn back, and takes longer than its way home.</summary>
    [Fact]
    public void A_neighbours_line_up_fights_to_the_end_and_disappears_for_all_once_beaten()
    {
        var player = Settled(null, 60);
        var victim = FindVictim(player, outing => outing.End - outing.Return <= 3000);
        EntityInfo? Seen() => player.Ask(new MapUnitReq { entityIDs = [victim.Id] }).entities.SingleOrDefault();

        player.Send(new NewTroopReq { action = MarchActMove, endCoord = victim.Place.Moved(8, 0) });
        while (player.Player.NowMilliseconds < victim.Return - 2500) player.Pass(1);
        long march = player.Player.Marches.All[0].Id;
        player.Send(new NewMarchReq { startID = march, action = MarchActAttack, targetID = victim.Id });
        Pass(player, 5);
        Assert.True(player.Player.NowMilliseconds > victim.Return);
        Assert.Equal((true, march), (Seen()!.IsInBattle(), Seen()!.TargetId()));

        Pass(player, 30);
        Assert.NotEmpty(player.Letters(ReportTemplate.AttackWon));
        Assert.Null(Seen());
    }
}
