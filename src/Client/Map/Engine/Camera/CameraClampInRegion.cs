namespace Skeln.Map;

/// <summary>Keeps the centre of the view within an area. At the outline, the view slides along. Only x and z count.</summary>
public sealed class CameraClampInRegion
{
    const float Tolerance = .1f;

    Vector2[] regionVertices = [];

    /// <summary>Returns null if the file is missing or empty.</summary>
    /// <exception cref="InvalidDataException">The file declares a negative number of points, or more than it contains.</exception>
    public static CameraClampInRegion? Load(string dataPath)
    {
        try
        {
            using var stream = MapModuleResourceMgr.LoadTextStream(dataPath);
            return stream == null ? null : Read(new(stream), dataPath);
        }
        finally
        {
            MapModuleResourceMgr.UnloadText(dataPath);
        }
    }

    /// <param name="vertices">The points of the outline, clockwise as seen from above. The last one is connected to the first.</param>
    public void SetRegion(IEnumerable<Vector3> vertices) => regionVertices = [.. vertices.Select(vertex => vertex.XZ)];

    /// <summary>Whether the movement meets the outline. If so, <paramref name="clampedPos"/> lies on the outline.</summary>
    public bool ClampAndSlide(Vector3 oldPos, Vector3 newPos, out Vector3 clampedPos)
    {
        clampedPos = newPos;
        for (int i = 0; i < regionVertices.Length; i++)
        {
            var start = regionVertices[i];
            var end = regionVertices[(i + 1) % regionVertices.Length];
            if (!GetSlideIntersection(oldPos.XZ, newPos.XZ, start, end, out var slide)) continue;

            clampedPos = slide.OnGround;
            return true;
        }

        return false;
    }

    /// <summary>Whether a movement meets an edge of the outline, and where it ends if it continues along that edge.</summary>
    static bool GetSlideIntersection(Vector2 oldPos, Vector2 newPos, Vector2 edgeStart, Vector2 edgeEnd, out Vector2 end)
    {
        var move = newPos - oldPos;
        var edge = edgeEnd - edgeStart;
        var fromEdge = oldPos - edgeStart;
        end = newPos;

        float slant = Vector2.Cross(move, edge);
        if (slant == 0) return false;

        float onEdge = Vector2.Cross(move, fromEdge) / slant;
        float onMove = Vector2.Cross(edge, fromEdge) / slant;
        if (!IsWithinSegment(onEdge) || !IsWithinSegment(onMove)) return false;

        var normal = new Vector2(edge.Y, -edge.X);
        bool leavesEdge = MathF.Abs(onMove) <= Tolerance && Vector2.Dot(move, normal) >= 0;
        if (leavesEdge) return false;

        var hit = oldPos + move * onMove;
        var along = edge.Unit;
        end = Clamp(hit + along * Vector2.Dot(newPos - hit, along), edgeStart, edgeEnd);
        return true;

        static bool IsWithinSegment(float share) => share is >= -Tolerance and <= 1 + Tolerance;
    }

    /// <summary>Returns the point itself if it lies between the two ends, otherwise the nearer end.</summary>
    static Vector2 Clamp(Vector2 point, Vector2 start, Vector2 end)
    {
        if (Vector2.Dot(point - start, point - end) <= 0) return point;

        return Vector2.Distance(point, start) < Vector2.Distance(point, end) ? start : end;
    }

    static CameraClampInRegion Read(BinaryReader reader, string path)
    {
        _ = reader.ReadInt32();
        int count = reader.ReadInt32();
        long room = (reader.BaseStream.Length - reader.BaseStream.Position) / (3 * sizeof(float));
        if (count < 0 || count > room)
            throw new InvalidDataException($"{path} claims to have {count} points, but contains {room}.");

        var vertices = new Vector3[count];
        for (int i = 0; i < count; i++)
            vertices[i] = new(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());

        var region = new CameraClampInRegion();
        region.SetRegion(vertices);
        return region;
    }
}
