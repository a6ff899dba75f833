namespace Skeln.Map.Nav;

using Skeln.Map.Geo;

/// <summary>Finds the triangle at a position, using a grid with cells of 60 units.</summary>
sealed class SearchGrid(int width, int height)
{
    const int GridSize = 60000;

    readonly List<Triangle>[,] mGrids = new List<Triangle>[width / GridSize + 1, height / GridSize + 1];

    /// <summary>Triangles that extend beyond the grid are only found within it.</summary>
    public void Insert(Triangle triangle)
    {
        triangle.ToRect(out int minX, out int minZ, out int maxX, out int maxZ);
        int right = Math.Min(maxX / GridSize, mGrids.GetLength(0) - 1);
        int top = Math.Min(maxZ / GridSize, mGrids.GetLength(1) - 1);
        for (int x = Math.Max(0, minX / GridSize); x <= right; x++)
        {
            for (int z = Math.Max(0, minZ / GridSize); z <= top; z++)
            {
                var square = mGrids[x, z] ??= [];
                square.Add(triangle);
            }
        }
    }

    /// <summary>Returns the triangle at a position. On a shared edge, that is the one inserted first.</summary>
    public Triangle? RetrieveByCoord(Coord p)
    {
        if (p.X < 0 || p.Z < 0) return null;

        int x = p.X / GridSize;
        int z = p.Z / GridSize;
        bool isOnMap = x < mGrids.GetLength(0) && z < mGrids.GetLength(1);
        return isOnMap ? mGrids[x, z]?.Find(triangle => triangle.IsCoordInside(p)) : null;
    }
}
