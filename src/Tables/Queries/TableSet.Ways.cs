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
    /// From one place to the other, both included: around water, over bridges, and straight where there is no way on foot.
    /// </summary>
    public IReadOnlyList<Coord> WayBetween(Coord from, Coord to) => Ways[0]?.Route(from, to) is { Count: > 1 } way ? way : [from, to];

    /// <summary>Whether a troop can stand there. In water it can't.</summary>
    public bool IsWalkable(Coord place) => Ways[0]?.IsOpen(place) ?? true;

    static NaviMgr? ReadWays(ITableSource source)
    {
        using var file = source.Open(WalkableGround);
        if (file == null) return null;

        using var bytes = new MemoryStream();
        file.CopyTo(bytes);
        return NaviMgr.Create(MapSize, MapSize, MeshCfg.CreateMeshCfg(WalkableGround, bytes.ToArray()));
    }
}
