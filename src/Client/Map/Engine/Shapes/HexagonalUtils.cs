namespace Skeln.Map;

/// <summary>
/// Calculations with hexagons. "Cube" coordinates are three numbers that add up to 0. "Oddr" are columns and rows, where odd rows stand
/// half a tile further right. Corners are counted counter-clockwise.
/// </summary>
public static class HexagonalUtils
{
    public const float Root3 = 1.7320508f;

    public static Vector3 flat_hex_corner_xy(Vector3 center, float size, int i) => center + Corner(60 * i, size);
    public static Vector3 flat_hex_corner_xz(Vector3 center, float size, int i) => OnGround(center, Corner(60 * i, size));
    public static Vector3 pointy_hex_corner_xy(Vector3 center, float size, int i) => center + Corner(60 * i - 30, size);
    public static Vector3 pointy_hex_corner_xz(Vector3 center, float size, int i) => OnGround(center, Corner(60 * i - 30, size));

    public static Vector2Int cube_to_oddr(int x, int y, int z) => new(x + (z - (z & 1)) / 2, z);

    public static Vector3 oddr_to_cube(int col, int row)
    {
        int x = col - (row - (row & 1)) / 2;
        return new(x, -x - row, row);
    }

    public static int cube_distance(int ax, int ay, int az, int bx, int by, int bz) =>
        (Math.Abs(ax - bx) + Math.Abs(ay - by) + Math.Abs(az - bz)) / 2;

    /// <summary>The hexagon that holds a point.</summary>
    public static Vector3 cube_round(float x, float y, float z)
    {
        var nearest = new Vector3(MathF.Round(x), MathF.Round(y), MathF.Round(z));
        var off = Vector3.Abs(nearest - new Vector3(x, y, z));

        // The number that rounding has changed most is worked out from the others.
        if (off.X > off.Y && off.X > off.Z)
            nearest.X = -nearest.Y - nearest.Z;
        else if (off.Y > off.Z)
            nearest.Y = -nearest.X - nearest.Z;
        else
            nearest.Z = -nearest.X - nearest.Y;
        return nearest;
    }

    /// <summary>The column and row of the hexagon that holds a place. Corners point up, and the first one lies around the origin.</summary>
    /// <param name="size">The distance from the middle to a corner.</param>
    public static Vector2Int TileAt(Vector3 place, float size)
    {
        float q = (place.X / Root3 - place.Z / 3) / size;
        float r = 2 * place.Z / 3 / size;
        var tile = cube_round(q, -q - r, r);
        return cube_to_oddr((int)tile.X, (int)tile.Y, (int)tile.Z);
    }

    /// <summary>The middle of a hexagon, as <see cref="TileAt"/> counts them.</summary>
    public static Vector3 MiddleOf(int column, int row, float size) =>
        new((column + .5f * (row & 1)) * size * Root3, 0, 1.5f * size * row);

    static Vector3 Corner(float degrees, float size)
    {
        var (sine, cosine) = MathF.SinCos(float.DegreesToRadians(degrees));
        return new(size * cosine, size * sine, 0);
    }

    static Vector3 OnGround(Vector3 center, Vector3 corner) => center + new Vector3(corner.X, 0, corner.Y);
}
