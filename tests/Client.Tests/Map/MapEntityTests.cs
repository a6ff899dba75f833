using UI.TroopPopup;

namespace Client.Tests;

/// <summary>The client's data about the entities on the map, and the commands they allow.</summary>
public sealed class MapEntityTests
{
    const int AttackMarch = 1, ReturnMarch = 2;

    [Theory, InlineData(1), InlineData(2), InlineData(3)]
    public void The_entities_in_view_are_those_the_server_sent_and_didnt_delete(int seed) => WindowStage.Run(_ =>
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
            TestClient.Hear(
                new WildMapViewAck { entities = [.. newOrChanged.Select(Record)], needDeleteEntities = [.. told.Except(seen)] });

            told = seen;
            Assert.Equal(told.Order(), known.GetEntitiesInView().Keys.Order());
        }
    });

    [Fact]
    public void A_locked_target_that_leaves_the_view_stays_known_until_it_is_unlocked() => WindowStage.Run(_ =>
    {
        const long target = 2;
        var known = LMapEntityManager.I;
        known.Init();
        TestClient.Hear(new WildMapViewAck { entities = [Record(target)] });

        known.SetLock(target, true);
        TestClient.Hear(new WildMapViewAck { needDeleteEntities = [target] });
        Assert.True(known.Contains(target));

        known.SetLock(target, false);
        Assert.False(known.Contains(target));
    });

    [Fact]
    public void An_update_received_while_a_city_teleports_in_survives_its_landing() => WindowStage.Run(game =>
    {
        const long id = 2, helper = 7;
        LMapEntityManager.I.Init();
        TestClient.Hear(new TeleportCityInNtf { cities = [City(helper)] });
        TestClient.Hear(new EntitiesNtf { entities = [City(helper: 0)] });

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
    public void A_battle_frame_that_isnt_due_delays_those_behind_it() => WindowStage.Run(_ =>
    {
        const long hour = 3_600_000;
        LBattle.I.Init();
        var played = TestClient.Record<BattleFrameV2Ntf>(TEventType.BattleFrameNtf);
        TestClient.Hear(new BattleFrameV2Ntf { timestamp = GameTime.Time - 2000 });
        TestClient.Hear(new BattleFrameV2Ntf { timestamp = GameTime.Time + hour });
        TestClient.Hear(new BattleFrameV2Ntf { timestamp = GameTime.Time - 1000 });
        LBattle.I.Update(0);
        Assert.Single(played);
    });

    [Theory]
    [InlineData(true, AttackMarch, "StationCommand ReCallCommand")]
    [InlineData(true, ReturnMarch, "")]
    [InlineData(true, 0, "ReCallCommand")]
    [InlineData(false, AttackMarch, "AttackCommand")]
    [InlineData(false, ReturnMarch, "")]
    [InlineData(false, 0, "ScoutCommand AttackCommand")]
    public void The_available_commands_depend_on_a_troops_owner_and_march(bool isOwn, int march, string orders) => WindowStage.Run(_ =>
    {
        TableSet.Current =
            TestTables.Of([new CMarchType { Id = AttackMarch, Camp = 1, CallBack = 1, Attack = 1 }, new CMarchType { Id = ReturnMarch }]);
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
    public void An_entity_that_fails_to_display_doesnt_affect_the_others() => WindowStage.Run(_ =>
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
