using Skeln.Map.Geo;
using Skeln.Map.Nav;

namespace Cfg.H;

// The ways of marches, which client and server must find alike. Places are thousandths of a unit.
public sealed partial class TableSet
{
    public const string WalkableGround = "Assets/Res/map/main/NavMesh1.bytes";
    const int MapSize = 7_200_000;

    /// <summary>
    /// Made ready on a thread of their own. None without the map's file. No index, since new rows change nothing about them.
    /// </summary>
    Task<NaviMgr?> Ways => field ??= ReadWays(Source);

    /// <summary>Begins to read the map, so that the first one who asks for a way needn't wait.</summary>
    public void PrepareWays() => _ = Ways;

    /// <summary>Whether a troop can stand there. In water it can't.</summary>
    public bool IsWalkable(Coord place) => Ways.Result?.IsWalkable(place) ?? true;

    /// <summary>
    /// From one place to the other, both included: around water, over bridges, and straight where there is no way on foot. The way back is
    /// as long.
    /// </summary>
    public IReadOnlyList<Coord> WayBetween(Coord from, Coord to)
    {
        if (Ways.Result is not { } ways || GroundNear(ways, from) is not { } first || GroundNear(ways, to) is not { } last)
            return [from, to];

        // A search heads for its end, and so passes some lakes on the longer side. The search from the other end finds the shorter one.
        List<Coord> there = ways.Route(first, last), back = ways.Route(last, first);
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

    /// <summary>Some things stand a few steps beside the ground that one walks on, or in a pond. Null far from any.</summary>
    static Coord? GroundNear(NaviMgr ways, Coord place)
    {
        const int directions = 16, farthest = 64_000;
        if (ways.IsWalkable(place)) return place;

        for (int distance = 1000; distance <= farthest; distance *= 2)
        {
            foreach (var near in GeoUtils.GetCoordsAround2(place with { X = place.X + distance }, place, directions + 1))
                if (ways.IsWalkable(near)) return near;
        }

        return null;
    }

    static double LengthOf(List<Coord> way)
    {
        double length = 0;
        for (int leg = 1; leg < way.Count; leg++)
            length += GeoUtils.CalDstCoordToCoord(way[leg - 1], way[leg]);
        return length;
    }

    static Task<NaviMgr?> ReadWays(ITableSource source)
    {
        using var file = source.Open(WalkableGround);
        if (file == null) return Task.FromResult<NaviMgr?>(null);

        using var copy = new MemoryStream();
        file.CopyTo(copy);
        byte[] bytes = copy.ToArray();
        return Task.Run(NaviMgr? () => NaviMgr.Create(MapSize, MapSize, MeshCfg.CreateMeshCfg(WalkableGround, bytes)));
    }
}
