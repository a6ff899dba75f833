using Render;
using Skeln.Act;
using Skeln.Map;

namespace Client.Tests;

public sealed class OlderActorTests
{
    [Fact]
    public void A_node_controls_its_actor_from_init_to_destroy() => WindowStage.Run(_ =>
    {
        ActorMgr.Init();
        var node = new RNodeActorBase(new Dictionary<string, object> { ["ID"] = "beacon", ["EntityID"] = 7L, ["ZoomValue"] = 2f });
        node.Position = new(9, 0, 9);
        Assert.Equal(7L, node.EntityID);
        Assert.Equal(2f, node.Zoom);
        Assert.False(node.IsPlayerSelf);
        Assert.Equal(default, node.Position);

        node.Init();
        node.Position = new(1, 2, 3);
        node.LookAt(new(1, 2, 8));
        node.Hide();
        Assert.Equal(new(1, 2, 3), ActorMgr.GetActor("beacon")!.Position);
        Assert.False(node.Actor!.ActorNode!.Active);
        Assert.Equal(1, node.Transform!.Forward.Z, .001f);

        node.Destroy();
        Assert.Equal((null, null, default), (ActorMgr.GetActor("beacon"), node.Actor, node.Position));

        var nameless = new RNodeActorBase(null);
        nameless.Init();
        Assert.Null(nameless.Actor);
    });

    [Fact]
    public void A_route_is_followed_by_the_clock_of_the_server() => WindowStage.Run(_ =>
    {
        ActorMgr.Init();
        var walker = new SceneObject("Walker").Add<G4.RouteWalker>();
        walker.actor = ActorMgr.CreateActor("walker", "", isAsync: false, useCache: false);
        long now = GameTime.Time;

        walker.Move([default, new(10, 0, 0), new(10, 0, 20)], [now - 500, now + 500, now + 2500]);
        Assert.Equal((5f, 1f), (walker.actor.Position.X, walker.actor.transform!.Forward.X), Near);

        Stage.Pass(1.5f);
        Assert.Equal((10f, 0f), (walker.actor.Position.Z, walker.actor.transform!.Forward.X), Near);

        Stage.Pass(2);
        Assert.Equal(new Vector3(10, 0, 20), walker.actor.Position);
        Assert.False(walker.IsMoving);

        static bool Near((float, float) a, (float, float) b) => MathF.Abs(a.Item1 - b.Item1) < .5f && MathF.Abs(a.Item2 - b.Item2) < .01f;
    });

    /// <summary>Two members and three slots, of which the second is hidden at first.</summary>
    [Fact]
    public void The_defenders_of_a_relay_stand_around_it_while_their_spot_is_visible() => WindowStage.Run(game =>
    {
        const long rally = 5;
        ActorMgr.Init();
        LMapEntityManager.I.Init();
        TestClient.Hear(new EntitiesNtf { entities = [new()
        {
            ID = rally,
            type = MapUnitRallyTroop,
            position = new() { position = new() { X = 5000, Z = 5000 } },
            property = new() { rallyTroop = new() { troops = [Member(100, 10001), Member(200, 20001)] } },
        }] });
        var relay = new SceneObject("Relay");
        ResourceBuildingLODControl[] places = [.. Enumerable.Range(0, 3).Select(index =>
        {
            var place = new SceneObject($"{index}", relay);
            place.Transform.LocalPosition = new(3 * index - 3, 0, 0);
            return place.Add<ResourceBuildingLODControl>();
        })];
        places[1].parts.SetVisible(false);

        var defence = new RelayDefendTroop(rally, relay);
        Assert.Equal([3, 3], defence.GetTroopControllers().Select(troop => troop.GetAllSoldiers().Count));
        Assert.True(IsSeen(100));
        Assert.False(IsSeen(201));

        places[0].parts.SetVisible(false);
        places[1].parts.SetVisible(true);
        places[2].parts.SetVisible(false);
        Assert.False(IsSeen(100));
        Assert.True(IsSeen(201));

        defence.DestroyRallyTroop();
        game.Frames(2);
        Assert.Equal(0, ActorMgr.Count);
        Assert.Null(Scenes.Find("201"));
        places[1].parts.SetVisible(false);

        static EntityInfo Member(long id, int soldier) => new()
        {
            ID = id,
            type = MapUnitPlayerTroop,
            property = new() { troop = new() { soldiers = [new() { cfgID = 30001, curNum = 1 }, new() { cfgID = soldier, curNum = 9 }] } },
        };

        static bool IsSeen(long id) => Scenes.Find($"{id}") != null;
    });
}
