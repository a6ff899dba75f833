namespace Skeln.Map.Geo;

/// <summary>A vertex of the walkable ground.</summary>
public sealed record Vertice(int Index, Coord Coord);

/// <summary>An edge of a triangle. If two triangles share it, it is a door between them.</summary>
public sealed class Edge(Vertice vertice0, Vertice vertice1)
{
    const int None = -1;

    public readonly Vertice Vertice0 = vertice0, Vertice1 = vertice1;

    /// <summary>Points where paths can bend: one unit away from the ends of the edge, so that paths don't touch the corners.</summary>
    public readonly Coord Inflect0 = InflectFrom(vertice0, vertice1), Inflect1 = InflectFrom(vertice1, vertice0);

    /// <summary>Where a search last tried to cross the edge; its middle before that.</summary>
    public Coord WtCoord = GeoUtils.CalMidCoord(vertice0.Coord, vertice1.Coord);

    public int AdjacentTriangle0 { get; private set; } = None;
    public int AdjacentTriangle1 { get; private set; } = None;

    /// <summary>Whether this is the start or end of a path instead of a triangle's edge.</summary>
    public bool IsPoint => Vertice0 == Vertice1;

    public static Edge At(Coord point)
    {
        var vertex = new Vertice(None, point);
        return new(vertex, vertex);
    }

    public Coord CalMidCoord() => GeoUtils.CalMidCoord(Vertice0.Coord, Vertice1.Coord);

    public void AddAdjacentTriangle(Triangle t)
    {
        if (AdjacentTriangle0 == None)
            AdjacentTriangle0 = t.Index;
        else
            AdjacentTriangle1 = t.Index;
    }

    public int GetAdjacentTriangleCount() => (AdjacentTriangle0 == None ? 0 : 1) + (AdjacentTriangle1 == None ? 0 : 1);

    /// <summary>Whether both triangles are walkable.</summary>
    public bool IsWalkable(Nav.Mesh mesh) => mesh.IsWalkable(AdjacentTriangle0) && mesh.IsWalkable(AdjacentTriangle1);

    static Coord InflectFrom(Vertice end, Vertice other) => end == other ? end.Coord : GeoUtils.TruncEdge(end.Coord, other.Coord);
}
