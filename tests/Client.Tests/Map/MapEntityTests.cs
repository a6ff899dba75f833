using UI.TroopPopup;

namespace Client.Tests;

/// <summary>The client's data about the entities on the map, and the commands they allow.</summary>
public sealed class MapEntityTests
{
    const int AttackMarch = 1, WayHome = 2;

    [Theory, InlineData(1), InlineData(2), InlineData(3)]
    public void What_was_told_and_not_withdrawn_is_known(int seed) => WindowStage.Run(_ =>
    {
        const int things = 300, mostSeen = 120;
        var known = LMapEntityManager.I;
        known.Init();
        var random = new Random(seed);
        HashSet<long> told = [];
        for (int view = 0; view < 60; view++)
        {
            int first = random.Next(things);
            HashSet<long> seen = [.. Enumerable.Range(first, random.Next(mostSeen)).Select(number => 1000L + number)];
            var newOrChanged = seen.Where(id => !told.Contains(id) || random.Next(4) == 0);
            Holders.Hear(new WildMapViewAck { entities = [.. newOrChanged.Select(Record)], needDeleteEntities = [.. told.Except(seen)] });

            told = seen;
            Assert.Equal(told.Order(), known.GetEntitiesInView().Keys.Order());
        }
    });

    [Fact]
    public void A_target_that_leaves_the_view_stays_known_until_it_is_let_go() => WindowStage.Run(_ =>
    {
        const long target = 2;
        var known = LMapEntityManager.I;
        known.Init();
        Holders.Hear(new WildMapViewAck { entities = [Record(target)] });

        known.SetLock(target, true);
        Holders.Hear(new WildMapViewAck { needDeleteEntities = [target] });
        Assert.True(known.Contains(target));

        known.SetLock(target, false);
        Assert.False(known.Contains(target));
    });

    [Fact]
    public void News_of_a_city_that_is_about_to_land_outlasts_its_landing() => WindowStage.Run(game =>
    {
        const long id = 2, helper = 7;
        LMapEntityManager.I.Init();
        Holders.Hear(new TeleportCityInNtf { cities = [City(helper)] });
        Holders.Hear(new EntitiesNtf { entities = [City(helper: 0)] });

        game.Seconds(2);
        Assert.Equal(0, LMapEntityManager.I.GetEntityInfo(id)!.PlayerCity!.defTroopID);

        static EntityInfo City(long helper) => new()
        {
            ID = id,
            type = MapUnitPlayerCity,
            position = new() { position = new() { X = 5000, Z = 5000 } },
            property = new() { mapCity = new() { defTroopID = helper } },
        };
    });

    [Fact]
    public void A_moment_that_is_not_due_holds_up_those_behind_it() => WindowStage.Run(_ =>
    {
        const long hour = 3_600_000;
        LBattle.I.Init();
        var played = Holders.Record<BattleFrameV2Ntf>(TEventType.BattleFrameNtf);
        Holders.Hear(new BattleFrameV2Ntf { timestamp = GameTime.Time - 2000 });
        Holders.Hear(new BattleFrameV2Ntf { timestamp = GameTime.Time + hour });
        Holders.Hear(new BattleFrameV2Ntf { timestamp = GameTime.Time - 1000 });
        LBattle.I.Update(0);
        Assert.Single(played);
    });

    [Theory]
    [InlineData(true, AttackMarch, "StationCommand ReCallCommand")]
    [InlineData(true, WayHome, "")]
    [InlineData(true, 0, "ReCallCommand")]
    [InlineData(false, AttackMarch, "AttackCommand")]
    [InlineData(false, WayHome, "")]
    [InlineData(false, 0, "ScoutCommand AttackCommand")]
    public void Orders_depend_on_whose_troop_it_is_and_what_it_does(bool isOwn, int march, string orders) => WindowStage.Run(_ =>
    {
        TableSet.Current =
            TestTables.Of([new CMarchType { Id = AttackMarch, Camp = 1, CallBack = 1, Attack = 1 }, new CMarchType { Id = WayHome }]);
        var troop = Record(1);
        troop.type = MapUnitPlayerTroop;
        troop.property = new PropertyUnion { troop = new TroopInfo() };
        troop.owner = new OwnerInfo { type = OwnerTypePlayerOwner, ID = isOwn ? LPlayer.I.PlayerID : -1 };
        if (march != 0)
        {
            var leg = new cspb.Path { endCoord = new Coord { X = 100_000_000 }, speed = 1 };
            troop.position.move = new MoveInfo { startCoord = new Coord(), startTime = GameTime.Time, path = [leg], marchTypeId = march };
        }

        Assert.Equal(orders, string.Join(' ', TroopCommandsFilter.Of(troop).Select(command => command.GetType().Name)));
    });

    /// <summary>A record may hold data that the map can't display. It is tried again when the server sends an update.</summary>
    [Fact]
    public void One_bad_thing_stops_no_other() => WindowStage.Run(_ =>
    {
        const long good = 1, bad = 2, worse = 3;
        int updates = 0;
        var module = new RMapEntityModule(id => new Thing(id)
        {
            Shown = () => FailIf(id == worse),
            Updated = () =>
            {
                FailIf(id == bad);
                updates++;
            },
        });
        foreach (long id in (long[])[bad, worse, good]) module.UpdateEntity(id);

        module.Update(.1f);
        module.Update(.1f);

        Assert.Equal([good], module.Entities.Select(thing => thing.Id));
        Assert.Equal(2, updates);
        module.UpdateEntity(bad);
        Assert.NotNull(module.GetEntity(bad));
        Assert.Equal(3, Stage.TakeErrors().Length);
    });

    sealed class Thing(long id) : Entity(id)
    {
        public required Action Shown { get; init; }
        public required Action Updated { get; init; }

        public override void Update(float deltaTime) => Updated();

        protected override void OnLoad() => Shown();
        protected override void OnRefresh(EntityInfo info) { }
        protected override void OnDestroy() => Shown();
    }

    static void FailIf(bool condition)
    {
        if (condition) throw new InvalidOperationException();
    }

    static EntityInfo Record(long id) => new()
    {
        ID = id,
        type = id % 2 == 0 ? MapUnitNpcTroop : MapUnitPlayerCity,
        position = new PositionInfo { position = new Coord { X = (int)id * 1000 } },
    };
}
