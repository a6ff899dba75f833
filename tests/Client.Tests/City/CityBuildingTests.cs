using static cspb.CityWallFlagState;

namespace Client.Tests;

/// <summary>The city's buildings, its wall with the flags on it, and its people.</summary>
public sealed class CityBuildingTests
{
    const int Hall = CfgBuildingId.BaseHall, Wall = CfgBuildingId.Wall;
    const int BurningRow = 10131022;

    [Fact]
    public void The_client_tracks_hall_and_wall_and_places_the_wall_on_the_ground() => WindowStage.Run(_ =>
    {
        var manager = LBuildingManager.I;
        manager.Init();
        var created = TestClient.Record<long>(TEventType.BuildingCreateComplete);

        TestClient.Hear(new CityAck { city = new() { buildings = [Record(Hall, 3), Record(CfgBuildingId.CommandCenter, 1)] } });
        TestClient.Hear(new BuildingUpdateNtf { building = Record(Wall, 1) });
        TestClient.Hear(new BuildingUpdateNtf { building = Record(Hall, 4) });

        Assert.Equal([Hall, Wall], manager.GetSelfAllBuildings().Select(building => building.ConfigID));
        Assert.Equal([Wall], created);
        Assert.Equal(4, manager.GetSelfBuildingBaseById(Hall)!.Level);
        Assert.False(manager.GetSelfBuildingBaseById(Hall)!.IsMaxLevel);

        var ground = LBuildingManager.GetCMController(0);
        Assert.Equal((Wall, null), (ground.BuildingAt(10, 12)?.Id, ground.BuildingAt(20, 20)?.Id));

        TestClient.Hear(new BuildingMoveAck { errCode = ErrCodeWrongParam, ID = Wall, position = new() { x = 30, z = 30 } });
        Assert.Equal(Wall, ground.BuildingAt(10, 12)?.Id);
        TestClient.Hear(new BuildingMoveAck { ID = Wall, position = new() { x = 30, z = 30 } });
        Assert.Equal((null, Wall), (ground.BuildingAt(10, 12)?.Id, ground.BuildingAt(30, 30)?.Id));
    });

    [Fact]
    public void A_refused_extinguisher_changes_nothing_and_only_a_burning_wall_loses_defence() => WindowStage.Run(stage =>
    {
        TableSet.Current = TestTables.Shipped(new CConstConfig { Id = BurningRow, Val = 1 });
        var wall = new LBuildingWall(Record(Wall, 1));
        TestClient.Hear(new CityDefenseAck { cityDefense = 5 });
        Assert.Equal(LBuildingWall.EWallState.NORMAL, wall.WallState);

        TestClient.Hear(new ExtinguishingAck { errCode = ErrCodeWrongParam });
        Assert.False(wall.IsBurning);
        Assert.Equal(5f, wall.CityDefence);

        TestClient.Hear(new CombustionStateNtf { isCombustion = true });
        Assert.Equal(LBuildingWall.EWallState.BURNING, wall.WallState);
        stage.Until(() => wall.CityDefence == 0);

        TestClient.Hear(new ExtinguishingAck { cityDefense = 3 });
        Assert.Equal((LBuildingWall.EWallState.NEED_REPAIR, 3f), (wall.WallState, wall.CityDefence));
        wall.Destroy();
    });

    [Fact]
    public void Hanging_a_flag_replaces_the_previous_one() => WindowStage.Run(_ =>
    {
        var flags = LWallFlag.I;
        flags.Init();
        TestClient.Hear(new GetAllCityWallFlagAck { flags = [new() { CfgID = 4, State = CityWallFlagStateUsing }, new() { CfgID = 2 }] });
        TestClient.Hear(new GetCityWallSlotInfoAck { slots = [new() { SlotID = 1, CfgID = 4 }] });
        Assert.Equal([4, 2, 1, 3, 5, 6], flags.GetFlagInfos().Select(flag => flag.CfgID));
        Assert.Equal((2, 1, -1), (flags.GetFirstUnusedFlag(), flags.GetSlotFlagIn(4), flags.GetFlagInSlot(9)));

        TestClient.Hear(
            new PutCityWallFlagAck { slotState = new() { SlotID = 1, OldCfgID = 4, CfgID = 2, FlagState = CityWallFlagStateUsing } });
        Assert.Equal((4, 2), (flags.GetFirstUnusedFlag(), flags.GetFlagInSlot(1)));

        TestClient.Hear(new RemoveCityWallFlagAck { slotState = new() { SlotID = 1, OldCfgID = 2 } });
        Assert.Equal((-1, -1), (flags.GetSlotFlagIn(2), flags.GetFlagInSlot(1)));
    });

    [Fact]
    public void People_stroll_about_a_city_but_never_through_its_buildings() => WindowStage.Run(stage =>
    {
        var model = Platform.Content.Load<SceneObject>("Assets/q5/Q5R7/Res/UI/Panel/Player/FriendVisit.template")!.Clone()
            .Get<CityModel>("City");
        CMRect gate = new(15, 15, 12, 12);
        model.Show(5, [new(5, Wall, Wall, null, PosId: 0, Level: 1, BuildingState.Normal, gate)]);
        var people = model.SceneObject.AllBelow<G4.MapFigure>().Select(figure => figure.Transform).ToArray();
        Assert.Equal(model.people, people.Length);

        HashSet<Vector3> places = [];
        for (int second = 0; second < 20; second++)
        {
            stage.Seconds(1);
            foreach (var figure in people)
            {
                float x = figure.LocalPosition.X / model.cell.X;
                float y = -figure.LocalPosition.Y / model.cell.Y;
                Assert.False(x > gate.X + .5f && x < gate.XE + .5f && y > gate.Y + .5f
                    && y < gate.YE + .5f, $"Somebody is standing in the gate, at {x}, {y}.");
                places.Add(figure.LocalPosition);
            }
        }

        Assert.True(places.Count > 2 * people.Length);
    });

    /// <summary>A visitor sees the castle, the gate, and people walking around them.</summary>
    [Fact]
    public void Tour_of_a_friends_city() => WindowStage.Run(stage =>
    {
        const long friend = 5;
        LBuildingManager.I.Init();
        stage.OpenPanel<UIPlayerVisit>(new UIPlayerVisitData { playerTargetID = friend });
        TestClient.Hear(new UnifyBuildingAck
        {
            infos =
            [
                new()
                {
                    ID = friend,
                    buildings = [new()
                    {
                        ID = Hall,
                        cfgID = Hall,
                        level = 9,
                        position = new() { x = 23 },
                    }, new() { ID = Wall, cfgID = Wall, level = 1, position = new() { x = 24, z = 28 } }],
                },
            ],
        });
        stage.Seconds(8);
        Tour.Add("visit-city");
    }, window: true);

    [Fact]
    public void On_a_visit_a_city_dweller_may_start_walking_at_once() => WindowStage.Run(stage =>
    {
        const long friend = 5;
        const int thirdDoesNotRest = 199;
        LBuildingManager.I.Init();
        stage.OpenPanel<UIPlayerVisit>(new UIPlayerVisitData { playerTargetID = friend });
        Dice.Seed(thirdDoesNotRest);
        TestClient.Hear(new UnifyBuildingAck { infos = [new() { ID = friend }] });

        stage.Seconds(1);

        Assert.Empty(Stage.TakeErrors());
    });

    static Building Record(int kind, int level) => new() { ID = kind, configID = kind, level = level, position = new() { x = 10, z = 10 } };
}
