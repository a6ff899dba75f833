namespace Skeln.Map.Nav;

using Skeln.Map.Geo;

/// <summary>Finds ways over the walkable ground of a map, pulled taut. For one thread, and one question at a time.</summary>
public sealed class NaviMgr
{
    readonly VisibleAStar search;
    readonly List<Edge> doors = [];

    NaviMgr(Mesh mesh)
    {
        Mesh = mesh;
        search = new(mesh);
    }

    public Mesh Mesh { get; }

    /// <param name="width">The map's width, in thousandths of a unit.</param>
    public static NaviMgr Create(int width, int height, MeshCfg meshCfg) => new(new(width, height, meshCfg));

    /// <summary>Whether one can walk there now.</summary>
    public bool IsWalkable(Coord place) => Mesh.GetPolygonIndexByCoord(place) != Mesh.StubIndex;

    /// <summary>The way, with both ends. Empty when there is none, or when an end lies on closed ground.</summary>
    public List<Coord> Route(Coord srcCoord, Coord dstCoord)
    {
        int start = Mesh.GetPolygonIndexByCoord(srcCoord);
        int end = Mesh.GetPolygonIndexByCoord(dstCoord);
        if (start == Mesh.StubIndex || end == Mesh.StubIndex) return [];
        if (start == end) return [srcCoord, dstCoord];

        Mesh.edges[Mesh.StartEdgeID] = Edge.At(srcCoord);
        Mesh.edges[Mesh.EndEdgeID] = Edge.At(dstCoord);
        if (!search.FindPath(start, end, doors)) return [];

        doors.Add(Mesh.edges[Mesh.EndEdgeID]);
        return Funnel.FindWay(doors, srcCoord, dstCoord);
    }

    /// <summary>Opens or closes all ground of that type, from the next way on.</summary>
    public void SetRegionState(int regionID, bool enable) => Mesh.SettingOf(regionID)?.walkable = enable;

    public bool GetRegionState(int regionID) => Mesh.SettingOf(regionID) is not { walkable: false };
}
