using Skeln.Map;
using static Testing.ThreeLineups;

namespace Testing;

/// <summary>Tests what a player can do with a troop: drag it across the map, find it, and give it orders.</summary>
public sealed class TroopDrawingTests
{
    static Vector2 ScreenPositionOf(Vector3 place)
    {
        var point = MapMgr.MapCamera!.WorldToScreen(place + new Vector3(0, .5f, 0));
        return new(point.X, point.Y);
    }

    /// <summary>Drags the object at one place to another, without releasing it.</summary>
    static void Draw(PlayDriver game, Vector3 from, Vector3 to)
    {
        game.Press(ScreenPositionOf(from));
        for (int step = 1; step <= 6; step++)
        {
            game.MoveTo(ScreenPositionOf(Vector3.Lerp(from, to, step / 6f)));
            game.Seconds(.05f);
        }
    }

    /// <summary>Sends a line-up to a place beside weak monsters, and shows it in the middle of the screen.</summary>
    static (Vector3 Camp, WildThing Monsters) CampByMonsters(PlayDriver game)
    {
        var monsters = game.WeakMonster();
        game.Feature<WildFeature>().Keep(monsters with { Deadline = game.Player.NowMilliseconds + 3_600_000 });
        SendTo(game, monsters.Place.Moved(-8, -5).WorldPosition, Camper);
        game.Within(90, () => TroopOf(Camper) is { IsMoving: false });
        var camp = TroopOf(Camper)!.CurrentPosition;
        RMap.FlyTo(camp);
        game.Within(10, () => RMapEntityManager.I.GetEntity(monsters.Id) != null);
        game.Seconds(1.5f);
        return (camp, monsters);
    }

    [Fact]
    public void A_troop_dragged_across_the_map_marches_there() => WithThree(game =>
    {
        SendTo(game, game.Player.City.Place!.Moved(12, -14).WorldPosition, Camper);
        game.Within(60, () => TroopOf(Camper) is { IsMoving: false });
        game.Seconds(1);
        var before = TroopOf(Camper)!.CurrentPosition;
        RMap.FlyTo(before);
        game.Seconds(1.5f);

        // Dragging the troop must not move the land.
        var view = MapMgr.GetLookAtPosition();
        var goal = before + new Vector3(-4.8f, 0, -7.2f);
        Draw(game, before, goal);
        game.Seconds(.3f);
        Assert.NotNull(Scenes.Find("MarchGoal"));
        Tour.Add("troop-drawn");
        game.Release();
        game.Seconds(.3f);
        Tour.Add("troop-sent");
        game.Within(5, () => TroopOf(Camper) is { IsMoving: true });
        Assert.InRange(Vector3.Distance(view, MapMgr.GetLookAtPosition()), 0, 3);
        game.Within(60, () => TroopOf(Camper) is { IsMoving: false });
        Assert.InRange(Vector3.Distance(goal, TroopOf(Camper)!.CurrentPosition), 0, 3);
    });

    [Fact]
    public void No_troop_can_be_sent_or_dragged_into_the_water() => WithThree(game =>
    {
        string noWay = LocalizationMgr.Get("ERRCODE_nomarchpath");
        var home = LPlayer.I.GetMainCityPosition();
        var directions = Enumerable.Range(0, 32).Select(turn => turn * MathF.Tau / 32)
            .Select(angle => new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle))).ToArray();
        var water = Enumerable.Range(1, 1000).SelectMany(step => directions.Select(way => home + 4 * step * way))
            .First(place => !MarchUtils.IsWalkable(place));
        var shore = water + (home - water).Unit * 7;

        OpenLineupChoice(game, water);
        game.Within(3, () => game.Toast == noWay);

        SendTo(game, shore, Camper);
        game.Within(600, () => TroopOf(Camper) is { IsMoving: false });
        RMap.FlyTo(shore);
        game.Seconds(3);
        Draw(game, shore, water);
        Tour.Add("troop-drawn-into-water");
        game.Release();
        game.Within(3, () => game.Toast == noWay);
        game.Seconds(1);
        Assert.False(TroopOf(Camper)!.IsMoving);
    });

    [Fact]
    public void Dragging_a_troop_to_monsters_without_stamina_offers_some() => WithThree(game =>
    {
        var (from, monsters) = CampByMonsters(game);
        var stamina = Game.Config.MetaConfig.PveCostEnergy[0];
        game.Feature<AssetFeature>()
            .TryPay(game.Player, new Amount(stamina.Typ, stamina.Id, game.Player.Assets[stamina.Typ, stamina.Id]));
        game.Seconds(.5f);
        Draw(game, from, monsters.Place.WorldPosition);
        Assert.Equal(PlacedObject.Refused, Scenes.Find("MarchTarget")!.FindBelow<SpriteRenderer>()!.Color);
        Tour.Add("troop-drawn-to-monsters");
        game.Release();

        game.WaitFor<UIPhysicalPowerPop>();
        Assert.Null(Scenes.Find("MarchTarget"));
    });

    [Fact]
    public void A_fight_that_starts_while_a_troops_portrait_is_dragged_ends_the_drag() => WithThree(game =>
    {
        var (camp, monsters) = CampByMonsters(game);
        game.Press("PlayerSelfTroop/Root");
        game.MoveTo(ScreenPositionOf(camp + new Vector3(-4, 0, -6)));
        Assert.NotNull(Scenes.Find("MarchGoal"));

        MessageMgr.Send(new NewMarchReq { startID = TroopOf(Camper)!.ID, action = MarchActAttack, targetID = monsters.Id });
        game.Within(30, () => TroopOf(Camper)!.IsInBattle());
        game.Seconds(.3f);
        game.Release();

        var view = MapMgr.GetLookAtPosition();
        game.Drag(ScreenPositionOf(camp + new Vector3(-4, 0, -6)), ScreenPositionOf(camp + new Vector3(-4, 0, -1)));
        Assert.InRange(Vector3.Distance(view, MapMgr.GetLookAtPosition()), 2, 10);
    });

    [Fact]
    public void A_troop_whose_orders_are_open_can_be_dragged_by_its_portrait() => WithThree(game =>
    {
        var (camp, _) = CampByMonsters(game);
        game.Click("PlayerSelfTroop/Root");
        game.Within(5, () => game.IsShown(Orders));
        game.Seconds(1);

        game.Press(game.PositionOf("PlayerSelfTroop/Root"));
        game.MoveTo(ScreenPositionOf(camp + new Vector3(-4, 0, -6)));
        game.Seconds(.2f);
        Tour.Add("troop-drawn-with-orders");
        game.Release();
        game.Within(5, () => TroopOf(Camper) is { IsMoving: true });
    });

    [Fact]
    public void The_orders_of_a_troop_at_the_top_of_the_screen_arent_covered_by_the_bar() => WithThree(game =>
    {
        var camp = game.Player.City.Place!.Moved(20, 14).WorldPosition;
        SendTo(game, camp, Camper);
        game.Within(60, () => TroopOf(Camper) is { IsMoving: false });
        var rim = MapMgr.ConvertScreenPositionToWorldPosition(new(Screen.Width / 2, .85f * Screen.Height));
        var middle = camp - (rim - RMap.ViewCenter);
        RMap.FlyTo(middle, forceMoving: true);
        game.Seconds(2);

        game.Tap(ScreenPositionOf(camp));
        game.Seconds(.7f);
        game.Click($"{Orders}/jishu/btn_bk2");

        game.Within(5, () => TroopOf(Camper) is not { IsMoving: false });
    });

    [Fact]
    public void Only_the_last_troop_searched_for_is_marked_with_a_ring() => WithThree(game =>
    {
        var home = game.Player.City.Place!;
        SendTo(game, home.Moved(12, -14).WorldPosition, Camper);
        SendTo(game, home.Moved(-12, -14).WorldPosition, Gatherer);
        game.Within(60, () => TroopOf(Camper) is { IsMoving: false } && TroopOf(Gatherer) is { IsMoving: false });

        foreach (var cell in game.All("MarList/animation/ScrollView/Content/Item(Clone)"))
        {
            game.Click(cell);
            game.Seconds(2);
            Assert.True(game.IsShown(Orders));
        }

        Assert.Single(LMapEntityManager.I.GetPlayerTroopIds(), id =>
            RMapEntityManager.I.GetEntity(id)!.Root.ActorNode!.AllBelow<Transform>()
                .Any(node => node.SceneObject.Name.StartsWith("Selected_ring")));
    });
}
