using Cfg.H;
using cspb;
using LocalServer;
using Render;
using Skeln.Map;

namespace Testing.Area;

/// <summary>Places that the player saves, and the move of his city.</summary>
public sealed class HomeTests
{
    static Vector2 Middle => new Vector2(Screen.Width, Screen.Height) / 2;

    static EntityInfo[] Marks => [.. LMapEntityManager.I.GetEntitiesInView().Values.Where(entity => entity.CoordsFav != null)];

    static void GoToMap(PlayDriver game)
    {
        game.Click("Menu/World");
        game.Within(15, () => RMapEntityManager.I.GetOwnerCity() != null && !game.IsShown("CloudEffect(Clone)"));
        game.Seconds(1);
    }

    [Fact]
    public void A_saved_place_is_marked_until_it_is_deleted() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        var home = LPlayer.I.GetMainCityPosition();
        LFavorites.I.ReqCoordsFavoritesMark((int)home.X + 8, (int)home.Z + 4, "Good hunting", CoordsType.CoordsTypeSpecial);
        game.Within(5, () => Marks is [var mark] && RMapEntityManager.I.GetEntity(mark.ID) != null);
        game.Seconds(.5f);
        Tour.Add("place-saved");

        long id = Marks[0].ID;
        LFavorites.I.ReqCoordsFavoritesDel(id);
        game.Within(5, () => Marks is [] && RMapEntityManager.I.GetEntity(id) == null);
    }, window: true);

    [Fact]
    public void The_city_is_dragged_to_a_free_place_and_lands_there() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        game.Feature<AssetFeature>().Grant(game.Player, Amount.Diamonds(1000));
        var placing = CityTeleportManager.I;
        var home = LPlayer.I.GetMainCityPosition();
        placing.StartTeleport(TeleportType.TeleportTypeFixed);
        game.Within(5, () => placing.TeleportPos != default);
        game.Seconds(.3f);
        Tour.Add("move-1-beside-home");

        // A monster's den is in the way.
        var map = game.Feature<MapViewFeature>();
        var wild = game.Feature<WildFeature>();
        long denId = wild.Place(game.Player.City.Place!, 14, wild.Bands[0].Id, level: 1, TimeSpan.FromHours(1))!.Id;
        map.Tell();
        game.Within(5, () => RMapEntityManager.I.GetEntity(denId) != null);
        var den = LMapEntityManager.I.GetEntityInfo(denId)!;
        game.Drag(ScreenOf(placing.TeleportPos), ScreenOf(den.Position));
        game.Seconds(.3f);
        Assert.False(placing.IsFree);
        Tour.Add("move-2-taken");

        // Who moves drags the city about until its circle turns green.
        var places = Enumerable.Range(0, 24).Select(i => Middle + Vector2.Transform(new(0, 120 + 8 * i), Matrix3x2.CreateRotation(i)));
        foreach (var place in places)
        {
            game.Drag(ScreenOf(placing.TeleportPos), place);
            game.Seconds(.3f);
            if (placing.IsFree) break;
        }

        Tour.Add("move-3-free");
        Assert.True(placing.IsFree);
        var chosen = placing.TeleportPos;

        game.Click("Button/BuyBtn");
        game.Seconds(.4f);
        Tour.Add("move-4-flight");
        game.Seconds(.9f);
        Tour.Add("move-5-landing");
        game.Within(10, () => RMapEntityManager.I.GetOwnerCity() is { } city && Vector3.Distance(city.Position, chosen) < 2);
        game.Seconds(.3f);
        Tour.Add("move-6-landed");
    }, window: true);

    [Fact]
    public void A_hundred_placings_leave_nothing_behind() => Play.AtStage(9, game =>
    {
        GoToMap(game);
        var placing = CityTeleportManager.I;
        var random = new Random(1);
        for (int i = 0; i < 100; i++)
        {
            // Given up while the camera flies, while the copy is dragged, and at rest; or the next one begins over it.
            placing.StartTeleport(TeleportType.TeleportTypeFixed);
            game.Frames(random.Next(40));
            bool isDragged = i % 4 == 0 && placing.TeleportPos != default;
            if (isDragged) game.Press(ScreenOf(placing.TeleportPos));
            if (isDragged) game.MoveTo(Middle + new Vector2(100, 200));
            if (i % 2 == 0) placing.CancelTeleport();
            if (isDragged) game.Release();
        }

        Assert.NotNull(Scenes.Find("PlacedCircle"));
        placing.CancelTeleport();
        game.Seconds(1);
        Assert.All(["PlacedCircle", "PlacedThing", "PlacedGrip", "TeleportCityBkg"], name => Assert.Null(Scenes.Find(name)));
        var seen = MapMgr.GetLookAtPosition();
        game.Drag(Middle, Middle + new Vector2(0, 300));
        Assert.True(Vector3.Distance(seen, MapMgr.GetLookAtPosition()) > 1);
    });

    [Fact]
    public void A_fortress_is_placed_off_others_land_and_a_second_one_ends_the_first() => Play.AtStage(9, game =>
    {
        const int fort = 1, strangers = 7;
        GoToMap(game);
        CH<CUnionTerritory>.RawDict()[fort] = new CUnionTerritory { Id = fort, Type = fort, Size = 6000 };
        var place = LPlayer.I.GetMainCityPosition() + new Vector3(30, 0, -20);
        var first = Begin();
        var second = Begin();
        game.Within(5, () => Scenes.Find("PlacedThing") != null);
        game.Seconds(.5f);
        Assert.True(MapPlacerManager.I.IsProcessing);
        first.End();
        Assert.True(second.Valid);
        Tour.Add("placing-1-fortress");

        var land = TerritoryUtils.TerritoryLayer!;
        land.SubmitRect(strangers, (int)place.X + 45, (int)place.Z, 75000, 75000, createTime: 1, isSrc: true, isTemp: false);
        game.Seconds(.2f);
        land.WaitCalculate();
        game.Seconds(.2f);
        game.Drag(ScreenOf(place), ScreenOf(place + new Vector3(20, 0, 0)));
        Assert.False(second.Valid);
        Tour.Add("placing-2-others-land");

        second.End();
        game.Seconds(.1f);
        Assert.False(MapPlacerManager.I.IsProcessing);
        Assert.Null(Scenes.Find("PlacedThing"));

        AllianceBuildingCommonPlacer Begin() =>
            AllianceBuildingCommonPlacer.Start(place, fort, ResourceMgr.LoadSceneObject("Assets/q5/Res/Map/Place/wood.template")!)!;
    }, window: true);

    static Coord Server(Vector3 place) => new() { X = (int)(place.X * 1000), Z = (int)(place.Z * 1000) };

    static Vector2 ScreenOf(Vector3 place) => MapMgr.MapCamera!.WorldToScreen(place).XY;
}
