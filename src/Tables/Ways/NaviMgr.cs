namespace Skeln.Map.Nav;

using Skeln.Map.Geo;

/// <summary>Finds paths on a map's walkable ground, without unnecessary bends. Not thread-safe.</summary>
public sealed class NaviMgr
{
    readonly VisibleAStar search;
    readonly List<Edge> portals = [];

    NaviMgr(Mesh mesh)
    {
        Mesh = mesh;
        search = new(mesh);
    }

    public Mesh Mesh { get; }

    /// <param name="width">Width of the map in thousandths of a unit.</param>
    public static NaviMgr Create(int width, int height, MeshCfg meshCfg) => new(new(width, height, meshCfg));

    /// <summary>Whether the position is currently walkable.</summary>
    public bool IsWalkable(Coord place) => Mesh.GetPolygonIndexByCoord(place) != Mesh.StubIndex;

    /// <summary>Returns the path, including both ends. Empty if there is none, or if an end isn't walkable.</summary>
    public List<Coord> Route(Coord srcCoord, Coord dstCoord)
    {
        int start = Mesh.GetPolygonIndexByCoord(srcCoord);
        int end = Mesh.GetPolygonIndexByCoord(dstCoord);
        if (start == Mesh.StubIndex || end == Mesh.StubIndex) return [];
        if (start == end) return [srcCoord, dstCoord];

        Mesh.edges[Mesh.StartEdgeID] = Edge.At(srcCoord);
        Mesh.edges[Mesh.EndEdgeID] = Edge.At(dstCoord);
        if (!search.FindPath(start, end, portals)) return [];

        portals.Add(Mesh.edges[Mesh.EndEdgeID]);
        return Funnel.FindWay(portals, srcCoord, dstCoord);
    }

    /// <summary>Opens or closes all ground of a type. Has no effect on types without settings.</summary>
    public void SetRegionState(int regionID, bool enable) => Mesh.SettingOf(regionID)?.walkable = enable;

    public bool GetRegionState(int regionID) => Mesh.SettingOf(regionID) is not { walkable: false };
}
