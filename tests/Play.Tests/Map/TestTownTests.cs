using Skeln.Map;

namespace Testing;

public class TestTownTests
{
    static readonly Vector2 place = new(2330, 3560);

    [Fact]
    public void A_town_collapses_into_its_castle_and_expands_again() => WorldMap.Run(map =>
    {
        map.GoTo(place.X, place.Y, 60);
        map.Game.Tap(MapMgr.MapCamera!.WorldToScreen(place.OnGround).XY);
        map.Game.Type("t"); // founds a test town
        map.Game.Frames(3);

        var town = map.Map.root!.FindBelow<CityLODManager>()!.SceneObject;
        Dictionary<float, int> seen = [];
        foreach (var (step, height) in ((float[])[60, 13, 20, 30, 40, 60, 160, 60, 40, 30, 13]).Index())
        {
            map.GoTo(place.X, place.Y, height);
            map.Game.Frames(3);
            IBuilding[] shown = [.. town.AllBelow<BuildingLODControl>().Where(house => house.parts.isVisible)];
            Assert.Contains(shown, house => house.isMainBuilding);
            if (height > 13) Assert.All(shown, house => Assert.DoesNotContain(shown, other => other != house && Overlap(house, other)));
            Tour.Add($"map-town-{step:00}-{height:000}");
            seen[height] = shown.Length;
        }

        Assert.Equal(8, seen[13]);
        Assert.Equal(1, seen[160]);

        static bool Overlap(IBuilding one, IBuilding other) =>
            Vector3.Distance(one.colliderCenter, other.colliderCenter) < one.scaledColliderRadius + other.scaledColliderRadius;
    }, window: true);

    [Fact]
    public void A_town_that_is_initialized_again_hides_its_wall() => WorldMap.Run(map =>
    {
        map.GoTo(place.X, place.Y, 13);
        var town = CityLODTest.Create(place.OnGround)!;
        var castle = town.SceneObject.AllBelow<BuildingLODControl>().Single(house => house.body.isMainBuilding);
        var wall = town.SceneObject.FindBelow<CityWall>()!;
        map.Game.Frames(3);

        town.Cleanup();
        castle.Init(town, objectGridCount: 0, gridSize: 1);
        town.SetCityInfo(castle.SceneObject, castle.Transform.Position, default, cityRadius: 3);
        town.SetCitySceneObjects(wall.SceneObject);
        map.Game.Frames(3);
        Assert.True(wall.parts.isVisible);

        map.GoTo(place.X, place.Y, 160);
        map.Game.Frames(3);
        Assert.True(castle.parts.isVisible);
        Assert.False(wall.parts.isVisible);
    });

    [Fact]
    public void A_house_can_be_removed_while_the_town_expands() => WorldMap.Run(map =>
    {
        map.GoTo(place.X, place.Y, 60);
        var town = CityLODTest.Create(place.OnGround)!;
        var house = town.SceneObject.AllBelow<BuildingLODControl>().First(house => !house.body.isMainBuilding);
        town.DownScaleEvent += _ => house.Uninit();
        map.Game.Frames(3);

        map.GoTo(place.X, place.Y, 11);
        map.Game.Frames(3);
        Assert.Null(house.parts.lodManager);
    });
}
