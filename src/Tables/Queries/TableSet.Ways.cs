using Skeln.Map.Geo;
using Skeln.Map.Nav;

namespace Cfg.H;

// The ways of marches, which client and server must find alike. Places are thousandths of a unit.
public sealed partial class TableSet
{
    const string WalkableGround = "Assets/Res/map/main/NavMesh1.bytes";
    const int MapSize = 7_200_000;

    /// <summary>None without the map's file.</summary>
    NaviMgr?[] Ways => Index(static set => new[] { ReadWays(set.Source) });

    /// <summary>
    /// From one place to the other, both included: around water, over bridges, and straight where there is no way on foot. Who comes back
    /// has as far to go.
    /// </summary>
    public IReadOnlyList<Coord> WayBetween(Coord from, Coord to)
    {
        if (Ways[0] is not { } ways) return [from, to];

        // A search heads for its end, and so passes some lakes on the longer side. The search from the other end finds the shorter one.
        List<Coord> there = ways.Route(from, to), back = ways.Route(to, from);
        if (LengthOf(back) < LengthOf(there))
        {
            back.Reverse();
            there = back;
        }

        return there.Count > 1 ? there : [from, to];
    }

    static double LengthOf(List<Coord> way)
    {
        double length = 0;
        for (int leg = 1; leg < way.Count; leg++) length += GeoUtils.CalDstCoordToCoord(way[leg - 1], way[leg]);
        return length;
    }

    static NaviMgr? ReadWays(ITableSource source)
    {
        using var file = source.Open(WalkableGround);
        if (file == null) return null;

        using var bytes = new MemoryStream();
        file.CopyTo(bytes);
        return NaviMgr.Create(MapSize, MapSize, MeshCfg.CreateMeshCfg(WalkableGround, bytes.ToArray()));
    }
}
