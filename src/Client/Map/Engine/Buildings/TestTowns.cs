/*
 * Builds map objects from templates and hands them to the same LOD managers that run them on the
 * map. Both test classes load through CityLODTest.Load, which needs a current map for the parent.
 * One assembles a city from wall, houses and main building; the other adds or removes a resource
 * spot.
 */
namespace Skeln.Map;

/// <summary>Creates a town on the map without a server, to test how it expands and collapses.</summary>
public static class CityLODTest
{
    const float Radius = 3;
    /// <summary>
    /// The index picks the place and the value picks the template: entry 2 puts building_18 at
    /// Helper/building2. The wall template needs one such helper per entry.
    /// </summary>
    static readonly int[] houses = [16, 17, 18, 19, 16, 17, 18];

    public static CityLODManager? Create(Vector3 cityPos)
    {
        var root = new SceneObject("City Root", Map.currentMap!.root);
        root.Transform.Position = cityPos;
        var wall = Load("Building/WallCity/Wall_test", root, cityPos);
        var main = Load("world_map/building/building_10/building_10_rescale", root, cityPos);
        if (wall == null || main == null) return null;

        var city = root.Add<CityLODManager>();
        for (int i = 0; i < houses.Length; i++)
        {
            var place = wall.Child($"Helper/building{i}").Transform.Position;
            var house = Load($"world_map/building/building_{houses[i]}/building_{houses[i]}_rescale", root, place);
            // A house that fails to load is skipped, while a missing wall or main building ends
            // the method with null.
            house.Alive?.Get<BuildingLODControl>().Init(city, objectGridCount: 0, gridSize: 1);
        }

        main.Get<BuildingLODControl>().Init(city, objectGridCount: 0, gridSize: 1);
        city.isPlayerCity = true;
        city.SetCityInfo(main, wall.Child("Helper/startPos").Transform.Position, default, Radius);
        city.SetCitySceneObjects(wall, wall.Child("Decoration"));
        city.DownScaleEvent += _ => Log.Info("OnDownScaleEventHandler");
        return city;
    }

    internal static SceneObject? Load(string template, SceneObject? root, Vector3 place)
    {
        if (MapModuleResourceMgr.LoadSceneObject($"{MapModule.runtimeMapResDirectory}/{template}.template").Alive is not { } loaded)
            return null;

        loaded.SetParent(root);
        // Set after the parent, so that the place holds as a world position whatever the parent's
        // own position is.
        loaded.Transform.Position = place;
        return loaded;
    }
}

/// <summary>Puts a resource spot on the map without a server.</summary>
public static class ResourceBuildingLODTest
{
    static SceneObject? spot;

    /// <param name="newOne">Whether to add a spot in any case. Otherwise the calls alternately add a spot and remove it.</param>
    public static void Test(Vector3 pos, bool newOne)
    {
        // This spot isn't stored, so the alternating calls don't remove it.
        if (newOne)
        {
            CreateNew(pos);
            return;
        }

        if (spot.Alive is { } existing)
        {
            // Must precede Destroy, because it finds the managers through the object and its
            // children.
            ResourceBuildingLODManager.UninitSceneObjectLOD(existing);
            existing.Destroy();
            spot = null;
        }
        else
        {
            // Stays null if loading fails, so the next call tries again.
            spot = CreateNew(pos);
        }
    }

    static SceneObject? CreateNew(Vector3 pos)
    {
        var created = CityLODTest.Load("Building/AllianceStation/AllianceStation", Map.currentMap!.root, pos);
        if (created != null) ResourceBuildingLODManager.InitSceneObjectLOD(created);
        return created;
    }
}
