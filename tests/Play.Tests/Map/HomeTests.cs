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

        var free = game.Feature<GroundFeature>().FreeNear(Server(home + new Vector3(15, 0, 15)), 8, place => map.HasRoom(game.Player, place, 8))!;
        var target = new Vector3(free.X / 1000f, 0, free.Z / 1000f);
        game.Drag(ScreenOf(placing.TeleportPos), ScreenOf(target));
        game.Seconds(.3f);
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

    static Coord Server(Vector3 place) => new() { X = (int)(place.X * 1000), Z = (int)(place.Z * 1000) };

    static Vector2 ScreenOf(Vector3 place) => MapMgr.MapCamera!.WorldToScreen(place).XY;
}
