namespace LocalServer.Tests;

public class GatherTests
{
    /// <summary>Returns a player who has unlocked all types and levels of resources on the map.</summary>
    static TestPlayer Settled() => TestPlayer.New(TestPlayer.AllUnlocked()).Settle(60);

    /// <summary>Returns the nearest resource of this level, and keeps it on the map for a day.</summary>
    static WildThing Nearest(TestPlayer player, int level)
    {
        var wild = player.Feature<WildFeature>();
        var point = wild.FindNear(player.Player.City.Place!, 800, thing => thing.IsPoint && thing.Level == level).First();
        wild.Keep(point with { Deadline = player.Player.NowMilliseconds + 100_000_000 });
        return point;
    }

    static long Held(TestPlayer player, WildThing point)
    {
        Amount held = player.Player.Tables.Get<CR8Gather>(point.Row).Resource[0];
        long left = player.Feature<WildFeature>().Find(point.Id) is { } still ? held.Val - still.Taken : 0;
        return left + player.Player.Assets[held.Typ, held.Id];
    }

    [Theory]
    [InlineData(1, 1)] // seconds of gathering before the recall
    [InlineData(1, 500)]
    [InlineData(5, 77)]
    [InlineData(1, 10_000)] // returns by itself before that
    public void Resource_point_and_player_together_keep_the_original_amount(int level, int seconds)
    {
        var player = Settled();
        var point = Nearest(player, level);
        long before = Held(player, point);

        player.Send(new NewTroopReq { action = MarchActGather, targetID = point.Id });
        Assert.Equal(ErrCodeSuccess, player.Got<NewTroopAck>().errCode);
        var march = player.Player.Marches.All[0];
        player.Pass((march.Way.End - march.Way.Start) / 1000.0);
        player.Pass(seconds);

        long shown = 0;
        if (player.Player.Marches.All is [{ Stage: MarchStage.Gathering }])
        {
            player.Send(new GatherInfoReq { troopID = march.Id });
            shown = player.Got<GatherInfoAck>().detail.cur[0].val;
            player.Send(new RecallMarchReq { entityID = march.Id });
        }

        var loaded = march.Load.ToArray();
        if (shown > 0) Assert.Equal(shown, loaded[0].Val);
        player = player.Restart(secondsDown: 1000);

        Assert.Empty(player.Player.Marches.All);
        Assert.Equal(before, Held(player, point));
    }

    [Fact]
    public void Tasks_add_up_the_minutes_of_short_gathering_trips()
    {
        var player = Settled();
        for (int visit = 0; visit < 3; visit++)
        {
            player.Send(new NewTroopReq { action = MarchActGather, targetID = Nearest(player, 5).Id });
            var march = player.Player.Marches.All[0];
            player.Pass((march.Way.End - march.Way.Start) / 1000.0);
            player.Pass(40);
            player.Send(new RecallMarchReq { entityID = march.Id });
            player = player.Restart(secondsDown: 1000);
        }

        Assert.Equal(2, player.Player.Eras.Tallies[Deed.GatheringMinutes]);
    }

    [Fact]
    public void Events_count_minutes_on_the_day_on_which_they_were_gathered()
    {
        var player = Settled().LogIn();
        player.Pass(SecondsUntilMidnight() - 300);
        player.Send(new NewTroopReq { action = MarchActGather, targetID = Nearest(player, 1).Id });
        var march = player.Player.Marches.All[0];
        player.Pass((march.Way.End - march.Way.Start) / 1000.0);

        int before = (int)SecondsUntilMidnight() / 60;
        player.Pass(SecondsUntilMidnight() + 180);
        player.Send(new RecallMarchReq { entityID = march.Id });

        var days = player.Player.Events.Runs.Values.First().Deeds.Values;
        Assert.Equal($"{before} 3", string.Join(" ", days.Select(day => day.GetValueOrDefault(Deed.GatheringMinutes))));

        double SecondsUntilMidnight() => (player.Player.EndOfDay - player.Player.Now).TotalSeconds;
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_line_up_that_gathered_everything_is_announced_but_a_recalled_one_isnt(bool isCalled)
    {
        var player = Settled();
        player.Send(new NewTroopReq { action = MarchActGather, targetID = Nearest(player, 1).Id });
        var march = player.Player.Marches.All[0];
        player.Pass((march.Way.End - march.Way.Start) / 1000.0);

        if (isCalled)
            player.Send(new RecallMarchReq { entityID = march.Id });
        else
            player.Pass(10_000);

        var told = player.Received.OfType<SelfProcessNtf>().Select(notice => (notice.tp, notice.args[0]));
        Assert.Equal(isCalled ? [] : [(SelfProcessTp.SelfProc_LineGatherOver, "1")], told);
    }

    [Fact]
    public void The_search_finds_a_free_resource_point_of_every_type_and_level()
    {
        const int points = 2;
        var player = Settled();
        var wild = player.Feature<WildFeature>();
        foreach (var search in player.Player.Tables.All<CR8Search>().Where(row => row.Type == points))
        {
            for (int level = 1; level <= 5; level++)
            {
                var found = player.Ask(new SearchMapUnitReq { searchID = search.Id, level = level }).results;
                var row = player.Player.Tables.Get<CR8Gather>(wild.Find(found[0].ID)!.Row);
                Assert.Equal((player.Player.Tables.Get<CR8Gather>(search.SearchId).Group, level), (row.Group, row.Level));
            }
        }

        // The other search finds a type and a level, including monsters.
        foreach (var search in player.Player.Tables.All<CSearch>())
        {
            var found = player.Ask(new SearchMapUnitReq { searchID = search.Id }).results;
            var thing = wild.Find(found[0].ID)!;
            Assert.Equal((search.Lvl, search.SearchId != 131910), (thing.Level, thing.IsPoint));
        }
    }

    [Fact]
    public void The_search_never_returns_a_point_that_is_about_to_disappear()
    {
        const int points = 2;
        var player = Settled();
        var wild = player.Feature<WildFeature>();
        var search = player.Player.Tables.All<CR8Search>().First(search => search.Type == points);

        // Each resource disappears once within half an hour. The client reuses the results of a search for a minute, after which the player
        // has another one to send a line-up.
        for (int i = 0; i < 60; i++)
        {
            player.Pass(30);
            var found = player.Ask(new SearchMapUnitReq { searchID = search.Id, level = 1 }).results;
            long earliest = player.Player.NowMilliseconds + search.ResetTime + 60_000;
            Assert.All(found, result => Assert.True(wild.Find(result.ID)!.Deadline >= earliest));
        }
    }

    [Fact]
    public void An_occupied_resource_point_cant_be_gathered_by_another_player()
    {
        var player = Settled();
        var other = player.Another().LogIn().Settle(60);
        var point = Nearest(player, 5);
        player.Send(new NewTroopReq { action = MarchActGather, targetID = point.Id });
        player.Pass(60);

        other.AssertRefused(new NewTroopReq { action = MarchActGather, targetID = point.Id }, ErrCodeGatherHasTroop);
    }

    [Fact]
    public void A_full_line_up_on_its_way_home_isnt_sent_to_another_resource_point()
    {
        var player = Settled();
        player.Send(new NewTroopReq { action = MarchActGather, targetID = Nearest(player, 5).Id });
        var march = player.Player.Marches.All[0];
        player.PassUntil(() => march.Stage == MarchStage.Homeward, step: 2);

        player.AssertRefused(
            new NewMarchReq { startID = march.Id, action = MarchActGather, targetID = Nearest(player, 4).Id }, ErrCodeMarchTroopNoFreeLoad);
        Assert.Equal(MarchStage.Homeward, march.Stage);
    }

    [Fact]
    public void A_resource_point_stays_visible_even_if_its_gatherer_no_longer_exists()
    {
        var player = Settled();
        var point = Nearest(player, 1);
        var wild = player.Feature<WildFeature>();
        wild.Keep(wild.Find(point.Id)! with { Visitor = new(424_242, 1) });

        var seen = player.Ask(new WildMapViewReq { centerPos = point.Place, xSpan = 50_000, zSpan = 50_000 }).entities;

        Assert.Contains(seen, entity => entity.ID == point.Id);
    }

    /// <summary>Sends a line-up to the nearest resource of level 1 and back, and returns its gathering speed.</summary>
    internal static double MeasureGatherSpeed(TestPlayer player)
    {
        player.Send(new NewTroopReq { action = MarchActGather, targetID = Nearest(player, 1).Id });

        var march = Assert.Single(player.Player.Marches.All);
        for (int second = 0; second < 2000 && march.Gathering == null; second += 5) player.Pass(5);
        double speed = march.Gathering!.Speed;
        player.Send(new RecallMarchReq { entityID = march.Id });
        for (int second = 0; second < 2000 && player.Player.Marches.All.Count > 0; second += 5)
            player.Pass(5);
        return speed;
    }
}
