using Skeln.Map.Geo;
using Skeln.Map.Nav;

namespace Cfg.H;

// Paths of marches. Client and server must get the same results. Coordinates are in thousandths of a unit.
public sealed partial class TableSet
{
    public const string WalkableGround = "Assets/Res/map/main/NavMesh1.bytes";
    const int MapSize = 7_200_000;

    /// <summary>
    /// Built in the background; the result is null if the map file doesn't exist. Not stored as an index, since new rows don't affect it.
    /// </summary>
    Task<NaviMgr?> Ways => field ??= ReadNavigation(Source);

    /// <summary>Starts to load the map before a path is needed.</summary>
    public void PrepareNavigation() => _ = Ways;

    /// <summary>Whether a troop can stand at this position.</summary>
    public bool IsWalkable(Coord place) => Ways.Result?.IsWalkable(place) ?? true;

    /// <summary>
    /// Returns the path between two positions, including both. It leads around water and over bridges, or straight if there is no path on
    /// foot. The path back has the same length.
    /// </summary>
    public IReadOnlyList<Coord> RouteBetween(Coord from, Coord to)
    {
        if (Ways.Result is not { } navMgr || GroundNear(navMgr, from) is not { } first || GroundNear(navMgr, to) is not { } last)
            return [from, to];

        // Depending on its direction, the search may pass a lake on the longer side. So search from both ends and use the shorter path.
        List<Coord> there = navMgr.Route(first, last), back = navMgr.Route(last, first);
        if (LengthOf(back) < LengthOf(there))
        {
            back.Reverse();
            there = back;
        }

        if (there.Count == 0) return [from, to];
        if (first != from) there.Insert(0, from);
        if (last != to) there.Add(to);
        return there;
    }

    /// <summary>Returns a walkable position nearby, or null. Some objects are slightly off the walkable ground or in a pond.</summary>
    static Coord? GroundNear(NaviMgr navMgr, Coord place)
    {
        const int directions = 16, maxDistance = 64_000;
        if (navMgr.IsWalkable(place)) return place;

        for (int distance = 1000; distance <= maxDistance; distance *= 2)
        {
            foreach (var near in GeoUtils.GetCoordsAround2(place with { X = place.X + distance }, place, directions + 1))
                if (navMgr.IsWalkable(near)) return near;
        }

        return null;
    }

    static double LengthOf(List<Coord> route)
    {
        double length = 0;
        for (int leg = 1; leg < route.Count; leg++)
            length += GeoUtils.CalDstCoordToCoord(route[leg - 1], route[leg]);
        return length;
    }

    static Task<NaviMgr?> ReadNavigation(ITableSource source)
    {
        using var file = source.Open(WalkableGround);
        if (file == null) return Task.FromResult<NaviMgr?>(null);

        using var copy = new MemoryStream();
        file.CopyTo(copy);
        byte[] bytes = copy.ToArray();
        return Task.Run(NaviMgr? () => NaviMgr.Create(MapSize, MapSize, MeshCfg.CreateMeshCfg(WalkableGround, bytes)));
    }
}
