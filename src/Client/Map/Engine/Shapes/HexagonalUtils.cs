namespace Skeln.Map;

/// <summary>
/// Calculations with hexagons. "Cube" coordinates are three numbers with a sum of 0. "Oddr" coordinates are a column and a row, with odd
/// rows shifted to the right by half a tile. Corners are numbered counter-clockwise.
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

    /// <summary>Returns the hexagon that contains a point.</summary>
    public static Vector3 cube_round(float x, float y, float z)
    {
        var nearest = new Vector3(MathF.Round(x), MathF.Round(y), MathF.Round(z));
        var off = Vector3.Abs(nearest - new Vector3(x, y, z));

        // The number that was changed most by rounding is calculated from the other two.
        if (off.X > off.Y && off.X > off.Z)
            nearest.X = -nearest.Y - nearest.Z;
        else if (off.Y > off.Z)
            nearest.Y = -nearest.X - nearest.Z;
        else
            nearest.Z = -nearest.X - nearest.Y;
        return nearest;
    }

    /// <summary>
    /// Returns the column and row of the hexagon at a position. The hexagons have a corner at the top, and the first one is centred on the
    /// origin.
    /// </summary>
    /// <param name="size">The distance from the centre to a corner.</param>
    public static Vector2Int TileAt(Vector3 place, float size)
    {
        float q = (place.X / Root3 - place.Z / 3) / size;
        float r = 2 * place.Z / 3 / size;
        var tile = cube_round(q, -q - r, r);
        return cube_to_oddr((int)tile.X, (int)tile.Y, (int)tile.Z);
    }

    /// <summary>Returns the centre of a hexagon, with the same column and row as in <see cref="TileAt"/>.</summary>
    public static Vector3 CenterOf(int column, int row, float size) =>
        new((column + .5f * (row & 1)) * size * Root3, 0, 1.5f * size * row);

    static Vector3 Corner(float degrees, float size)
    {
        var (sine, cosine) = MathF.SinCos(float.DegreesToRadians(degrees));
        return new(size * cosine, size * sine, 0);
    }

    static Vector3 OnGround(Vector3 center, Vector3 corner) => center + new Vector3(corner.X, 0, corner.Y);
}
