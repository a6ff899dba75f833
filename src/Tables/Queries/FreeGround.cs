using System.Runtime.InteropServices;

namespace Cfg.H;

/// <summary>
/// Determines where objects can be placed on the world map. The file contains the same triangles as the client's obstacles, so that client
/// and server agree.
/// </summary>
public sealed class FreeGround
{
    public const string Path = "Assets/Res/map/main/FreeGround.bytes";

    /// <summary>Radius of the ground occupied by a city, in units.</summary>
    public const float CityRadius = 3;

    /// <summary>Bounds of the playable area in the centre of the map, in units along both axes.</summary>
    public const int FieldStart = 2250, FieldEnd = 4950;

    const float CellSize = 60;

    readonly float mapSize;
    readonly int cellsPerSide;

    /// <summary>For each cell, the blocked triangles whose bounds overlap it. Row by row.</summary>
    readonly List<Triangle>[] cells;

    /// <param name="blocked">Blocked areas. The triangles may overlap.</param>
    public FreeGround(float mapSize, ReadOnlySpan<Triangle> blocked)
    {
        this.mapSize = mapSize;
        cellsPerSide = (int)MathF.Ceiling(mapSize / CellSize);
        cells = [.. Enumerable.Range(0, cellsPerSide * cellsPerSide).Select(_ => new List<Triangle>())];
        foreach (var triangle in blocked)
        {
            var min = Vector2.Min(Vector2.Min(triangle.A, triangle.B), triangle.C);
            var max = Vector2.Max(Vector2.Max(triangle.A, triangle.B), triangle.C);
            foreach (var cell in CellsBetween(min, max)) cell.Add(triangle);
        }
    }

    /// <summary>If the file doesn't exist, everything is free and the map has no borders.</summary>
    public static FreeGround Read(ITableSource source)
    {
        using var file = source.Open(Path);
        using var bytes = new MemoryStream();
        file?.CopyTo(bytes);
        if (bytes.Length == 0) return new(0, []);

        var content = bytes.ToArray().AsSpan();
        return new(MemoryMarshal.Read<float>(content), MemoryMarshal.Cast<byte, Triangle>(content[sizeof(float)..]));
    }

    public static byte[] Write(float mapSize, ReadOnlySpan<Triangle> blocked) =>
        [.. MemoryMarshal.AsBytes(new ReadOnlySpan<float>(in mapSize)), .. MemoryMarshal.AsBytes(blocked)];

    /// <summary>Whether a position is within the playable area.</summary>
    public static bool IsInField(float x, float z) => x is >= FieldStart and <= FieldEnd && z is >= FieldStart and <= FieldEnd;

    /// <summary>Whether a circle at this position (in map units) is clear of blocked ground, such as water, and the map's edge.</summary>
    public bool IsFree(float x, float z, float radius = CityRadius)
    {
        if (mapSize == 0) return true;
        if (x < radius || z < radius || x > mapSize - radius || z > mapSize - radius) return false;

        var middle = new Vector2(x, z);
        foreach (var cell in CellsBetween(middle - new Vector2(radius), middle + new Vector2(radius)))
        {
            foreach (var triangle in cell)
                if (triangle.Touches(middle, radius)) return false;
        }

        return true;
    }

    IEnumerable<List<Triangle>> CellsBetween(Vector2 min, Vector2 max)
    {
        int right = CellOf(max.X), top = CellOf(max.Y);
        for (int z = CellOf(min.Y); z <= top; z++)
            for (int x = CellOf(min.X); x <= right; x++) yield return cells[z * cellsPerSide + x];
    }

    int CellOf(float place) => Math.Clamp((int)(place / CellSize), 0, cellsPerSide - 1);

    public readonly record struct Triangle(Vector2 A, Vector2 B, Vector2 C)
    {
        internal bool Touches(Vector2 middle, float radius)
        {
            float a = SideOf(A, B, middle);
            float b = SideOf(B, C, middle);
            float c = SideOf(C, A, middle);
            bool isInside = a >= 0 && b >= 0 && c >= 0 || a <= 0 && b <= 0 && c <= 0;
            return isInside || IsNear(A, B, middle, radius) || IsNear(B, C, middle, radius) || IsNear(C, A, middle, radius);
        }

        static float SideOf(Vector2 from, Vector2 to, Vector2 point) =>
            (to.X - from.X) * (point.Y - from.Y) - (to.Y - from.Y) * (point.X - from.X);

        static bool IsNear(Vector2 from, Vector2 to, Vector2 point, float radius)
        {
            var edge = to - from;
            float along = Math.Clamp(Vector2.Dot(point - from, edge) / Math.Max(edge.LengthSquared(), float.Epsilon), 0, 1);
            return Vector2.DistanceSquared(point, from + edge * along) <= radius * radius;
        }
    }
}
