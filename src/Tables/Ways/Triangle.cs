namespace Skeln.Map.Geo;

/// <summary>A piece of walkable ground. Its side i runs from corner i to the next.</summary>
public sealed class Triangle(int index, Vertice[] corners, ushort customType)
{
    public readonly int Index = index;

    /// <summary>Which of the mesh's settings says whether one may enter.</summary>
    public readonly ushort CustomType = customType;

    public readonly Vertice[] Corners = corners;

    /// <summary>The mesh's numbers of the three sides.</summary>
    public readonly int[] EdgeIDs = new int[3];

    public bool IsCoordInside(Coord p) => GeoUtils.IsInside(p, [Corners[0].Coord, Corners[1].Coord, Corners[2].Coord]);

    public void ToRect(out int minX, out int minZ, out int maxX, out int maxZ)
    {
        minX = Corners.Min(corner => corner.Coord.X);
        minZ = Corners.Min(corner => corner.Coord.Z);
        maxX = Corners.Max(corner => corner.Coord.X);
        maxZ = Corners.Max(corner => corner.Coord.Z);
    }

    /// <summary>Two for triangles side by side.</summary>
    public int GetNeighborEdgeNums(Triangle t2) => Corners.Intersect(t2.Corners).Count();
}
