namespace LocalServer.Tests;

public class MapViewTests
{
    /// <summary>Places the player's city on the map, before their first request for a view.</summary>
    static TestPlayer Settled(TestPlayer player)
    {
        player.Reach(9).Send(new NewMapCityReq());
        Assert.Equal(ErrCodeSuccess, player.Got<NewMapCityAck>().errCode);
        return player;
    }

    [Fact]
    public void A_player_settles_in_a_village_and_the_next_one_close_by()
    {
        var player = TestPlayer.New();
        var other = Settled(player.Another().LogIn());
        Settled(player);

        var own = player.Got<CityNtf>().city;
        Assert.Equal("CityNtf", player.Names[^1]);
        Assert.Equal(own.cityID, Assert.Single(player.Got<EntitiesNtf>().entities).ID);

        var cities = player.Feature<CityFeature>();
        Assert.InRange(own.coord.DistanceTo(cities.PositionOf(other.Id)!), 25, 60);
        Assert.InRange(cities.Places.Count(place => place.DistanceTo(own.coord) < 100), 5, 30);
        player.AssertRefused(new NewMapCityReq(), ErrCodeCityIsExist);

        player = player.Restart();
        Assert.Equal((own.coord.X, own.coord.Z), (player.Player.City.Place!.X, player.Player.City.Place!.Z));
    }

    [Fact]
    public void Nothing_is_placed_on_altars_the_throne_or_alliance_buildings()
    {
        const int nearby = 12, touching = 6;
        var player = Settled(TestPlayer.New());
        var wild = player.Feature<WildFeature>();
        var map = player.Feature<MapViewFeature>();
        var view = new MapView();
        view.LookAt(MapArea.Around(new Coord { X = 3_600_000, Z = 3_600_000 }, 2_700_000, 2_700_000), level: 1);
        var looking = new Looking(player.Player, view, KeepKnown: false);
        player.Player.Raise(looking);

        var buildings = looking.Seen.Values.Where(entity => entity.type is MapUnitAltar or MapUnitThroneCity
            or MapUnitThroneTower or MapUnitCentralCity or MapUnitFort
            or MapUnitFlag).ToArray();
        Assert.Equal(6, buildings.Select(building => building.type).Distinct().Count());
        Coord[] lineUps =
        [
            .. looking.Seen.Values.Where(entity => entity is { PlayerTroop.IsInside: false, IsMoving: false })
                .Select(entity => entity.position.position),
        ];
        Assert.NotEmpty(lineUps);
        Assert.All(lineUps, lineUp => Assert.Empty(wild.FindNear(lineUp, units: 8, _ => true)));
        Assert.All(buildings, building =>
        {
            var place = building.position.position;
            Assert.Empty(wild.FindNear(place, nearby, _ => true));
            Assert.DoesNotContain(lineUps, lineUp => lineUp.DistanceTo(place) < nearby);
            Assert.False(map.HasRoom(player.Player, place.Moved(touching, 0), radius: 4));
        });
    }

    [Fact]
    public void An_answer_contains_only_what_the_client_doesnt_know_yet()
    {
        var player = Settled(TestPlayer.New());
        var home = player.Player.City.Place!;

        var first = player.Ask<WildMapViewAck>(Around(home, 200));
        Assert.Contains(first.entities, entity => entity.owner.ID == player.Id);
        Assert.True(first.entities.Count > 5);

        var again = player.Ask<WildMapViewAck>(Around(home, 200));
        Assert.Empty(again.entities);
        Assert.Empty(again.needDeleteEntities);

        // The client always keeps the player's own city.
        var away = player.Ask<WildMapViewAck>(Around(home.Moved(0, 200), 50));
        Assert.Equal(first.entities.Count - 1, away.needDeleteEntities.Count);
    }

    [Fact]
    public void A_new_login_receives_the_whole_view_again()
    {
        var player = Settled(TestPlayer.New());
        var home = player.Player.City.Place!;
        int told = player.Ask<WildMapViewAck>(Around(home, 200)).entities.Count;

        player.LogIn();
        player.Pass(1);

        Assert.Equal(told, player.Ask<WildMapViewAck>(Around(home, 200)).entities.Count);
    }

    [Fact]
    public void After_a_reconnect_the_entities_in_view_are_kept()
    {
        var player = Settled(TestPlayer.New());
        player.Send(Around(player.Player.City.Place!, 200));

        player = player.Reconnect(1);
        player.Pass(1);

        Assert.Empty(player.Received.OfType<DelEntitiesNtf>());
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void A_client_moving_over_a_changing_map_always_knows_what_is_there(int seed)
    {
        var player = Settled(TestPlayer.New());
        var other = Settled(player.Another().LogIn());
        var dice = new Random(seed);
        var home = player.Player.City.Place!;
        Dictionary<long, EntityInfo> known = [];
        WildMapViewReq view = Around(home, 100);

        for (int step = 0; step < 150; step++)
        {
            if (dice.Next(3) == 0)
            {
                view = Around(home.Moved(dice.Next(-300, 300), dice.Next(-300, 300)), dice.Next(20, 400), level: dice.Next(11));
                player.Send(view);
                Keep();
            }

            if (dice.Next(4) == 0)
            {
                player.Received.Clear();
                other.Send(new NewTroopReq { action = MarchActMove, endCoord = home.Moved(dice.Next(-50, 50), dice.Next(-50, 50)) });
                Keep();
            }

            player.Pass(dice.Next(2) == 0 ? 1 : dice.Next(2000));
            Keep();
        }

        // The first login of a day brings the neighbours' areas up to date.
        player.Received.Clear();
        other.LogIn();
        Keep();

        // After a new login, the answer contains everything.
        player.LogIn();
        var truth = player.Ask(view).entities.ToDictionary(entity => entity.ID, entity => entity.ToBytes());
        Assert.All(truth, entity => Assert.Equal(entity.Value, known[entity.Key].ToBytes()));
        Assert.Equal(truth.Count, known.Count);

        void Keep()
        {
            foreach (var message in player.Received)
            {
                var (told, gone) = message switch
                {
                    WildMapViewAck answer => (answer.entities, answer.needDeleteEntities),
                    EntitiesNtf notice => (notice.entities, []),
                    DelEntitiesNtf notice => ([], notice.ids),
                    _ => (new List<EntityInfo>(), new List<long>()),
                };
                Assert.DoesNotContain(told, entity => gone.Contains(entity.ID));
                foreach (long id in gone) Assert.True(known.Remove(id));
                foreach (var entity in told) known[entity.ID] = entity;
            }
        }
    }

    [Fact]
    public void A_player_sees_the_other_one_settle()
    {
        var player = Settled(TestPlayer.New());
        var other = player.Another().LogIn();
        player.Send(Around(player.Player.City.Place!, 200));

        player.Received.Clear();
        Settled(other);

        var seen = player.Received.OfType<EntitiesNtf>().SelectMany(notice => notice.entities);
        Assert.Equal(other.Id, Assert.Single(seen, entity => entity.PlayerCity != null).owner.ID);
    }

    [Fact]
    public void Allies_line_ups_stay_hidden_when_the_camera_rises_further()
    {
        const int far = 5, farthest = 9;
        var player = TestPlayer.InAlliance().Settle(stage: 18);
        var ally = player.Ally().Settle(stage: 18);
        var home = ally.Player.City.Place!;
        Assert.Equal(ErrCodeSuccess, ally.Ask(new NewTroopReq { action = MarchActMove, endCoord = home.Moved(20, 0) }).errCode);

        Assert.True(IsSeenFrom(level: 1));
        Assert.False(IsSeenFrom(far));
        Assert.False(IsSeenFrom(farthest));

        bool IsSeenFrom(int level)
        {
            player.Send(Around(home, 100, level));
            return player.Feature<MapViewFeature>().HasSent(player.Player, Assert.Single(ally.Player.Marches.All).Id);
        }
    }

    [Theory]
    [InlineData(0, 0, 10, 0, true)]
    [InlineData(-30, 0, 30, 0, true)] // only crosses the area
    [InlineData(-30, 20, 30, 20, false)]
    [InlineData(-15, 0, 0, 16, true)]
    [InlineData(-25, 0, 0, 26, false)] // passes the corner outside
    [InlineData(11, 0, 11, 0, false)]
    public void A_route_is_visible_if_any_part_of_it_lies_in_the_area(int fromX, int fromZ, int toX, int toZ, bool isSeen)
    {
        var area = MapArea.Around(new Coord(), 20, 20);

        Assert.Equal(isSeen, area.Touches(new() { X = fromX, Z = fromZ }, new() { X = toX, Z = toZ }));
    }

    static WildMapViewReq Around(Coord middle, int units, int level = 1) =>
        new() { centerPos = middle, xSpan = units * 1000, zSpan = units * 1000, lod = level };
}
