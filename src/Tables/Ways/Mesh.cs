namespace Skeln.Map.Nav;

using Skeln.Map.Geo;

/// <summary>
/// The walkable ground, as triangles connected by doors. Doors 0 and 1 are the start and end of the current path. Edges at the border of
/// the ground have higher numbers than all doors.
/// </summary>
public sealed class Mesh
{
    public const int StubIndex = -1;
    public const int StartEdgeID = 0;
    public const int EndEdgeID = 1;

    readonly SearchGrid mPolygonGrid;
    readonly TriangleTypeSetting?[] settings;

    /// <param name="width">Width of the map in thousandths of a unit.</param>
    public Mesh(int width, int height, MeshCfg cfg)
    {
        mPolygonGrid = new(width, height);
        settings = cfg.DefaultTypeSettings;
        Vertice[] vertices = [.. cfg.Vertices.Select((place, i) => new Vertice(i, place))];
        triangles = new Triangle[cfg.Triangles.Length / 3];
        for (int i = 0; i < triangles.Length; i++)
        {
            Vertice[] corners = [vertices[cfg.Triangles[3 * i]], vertices[cfg.Triangles[3 * i + 1]], vertices[cfg.Triangles[3 * i + 2]]];
            ushort type = cfg.TriangleTypes.ElementAtOrDefault(i);
            triangles[i] = new(i, corners, type);
            mPolygonGrid.Insert(triangles[i]);
        }

        edges = Join(triangles);
    }

    public Triangle[] triangles { get; }

    /// <summary>The doors by number.</summary>
    public Edge[] edges { get; }

    public bool IsAdjacencyEdge(int id) => id < edges.Length;

    /// <summary>Also returns true if there is no triangle.</summary>
    public bool IsWalkable(int triangle) => triangle == StubIndex || SettingOf(triangles[triangle].CustomType) is not { walkable: false };

    /// <summary>Returns null for types that are always walkable.</summary>
    public TriangleTypeSetting? SettingOf(int type) => (uint)type < settings.Length ? settings[type] : null;

    /// <summary>Returns the triangle at this position; <see cref="StubIndex"/> if there is none or it isn't walkable.</summary>
    public int GetPolygonIndexByCoord(Coord p) =>
        mPolygonGrid.RetrieveByCoord(p) is { } triangle && IsWalkable(triangle.Index) ? triangle.Index : StubIndex;

    /// <summary>Numbers all edges. Those shared by two triangles come first, in the order in which their second triangle occurs.</summary>
    static Edge[] Join(Triangle[] triangles)
    {
        Dictionary<(int, int), (Edge Edge, List<(Triangle Triangle, int Side)> Users)> sides = new(triangles.Length * 3);
        List<Edge> doors = [Edge.At(default), Edge.At(default)];
        foreach (var triangle in triangles)
        {
            for (int side = 0; side < 3; side++)
            {
                Vertice from = triangle.Corners[side], to = triangle.Corners[(side + 1) % 3];
                var key = (Math.Min(from.Index, to.Index), Math.Max(from.Index, to.Index));
                if (!sides.TryGetValue(key, out var shared)) sides[key] = shared = (new(from, to), []);

                shared.Edge.AddAdjacentTriangle(triangle);
                shared.Users.Add((triangle, side));
                if (shared.Users.Count == 2) doors.Add(shared.Edge);
                if (shared.Users.Count > 2) Log.Error("Should not have more than 2 triangle ");
            }
        }

        var numbers = doors.Select((door, id) => (door, id)).ToDictionary(entry => entry.door, entry => entry.id);
        int next = doors.Count;
        foreach (var (edge, users) in sides.Values)
        {
            int id = numbers.TryGetValue(edge, out int door) ? door : next++;
            foreach (var (triangle, side) in users) triangle.EdgeIDs[side] = id;
        }

        return [.. doors];
    }
}
