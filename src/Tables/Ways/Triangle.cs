namespace Skeln.Map.Geo;

/// <summary>A triangle of walkable ground. Edge i runs from corner i to the next one.</summary>
public sealed class Triangle(int index, Vertice[] corners, ushort customType)
{
    public readonly int Index = index;

    /// <summary>Index of the setting that determines whether the triangle is walkable.</summary>
    public readonly ushort CustomType = customType;

    public readonly Vertice[] Corners = corners;

    /// <summary>Numbers of the three edges in the mesh.</summary>
    public readonly int[] EdgeIDs = new int[3];

    public bool IsCoordInside(Coord p) => GeoUtils.IsInside(p, [Corners[0].Coord, Corners[1].Coord, Corners[2].Coord]);

    public void ToRect(out int minX, out int minZ, out int maxX, out int maxZ)
    {
        minX = Corners.Min(corner => corner.Coord.X);
        minZ = Corners.Min(corner => corner.Coord.Z);
        maxX = Corners.Max(corner => corner.Coord.X);
        maxZ = Corners.Max(corner => corner.Coord.Z);
    }

    /// <summary>Returns the number of shared corners, which is 2 for adjacent triangles.</summary>
    public int GetNeighborEdgeNums(Triangle t2) => Corners.Intersect(t2.Corners).Count();
}
