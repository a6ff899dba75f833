/// <summary>A smooth path through a series of points.</summary>
public static class CatmullRom
{
    const int StepsPerSegment = 10;

    /// <summary>Returns the points of the path, without the first one.</summary>
    public static Vector3[] Interpolate(params Vector3[] points)
    {
        var path = new Vector3[(points.Length - 1) * StepsPerSegment];
        for (int i = 0; i < path.Length; i++)
            path[i] = At(points, i / StepsPerSegment, (i % StepsPerSegment + 1f) / StepsPerSegment);
        return path;
    }

    // The path is extrapolated in a straight line beyond its first and last point.
    static Vector3 At(Vector3[] points, int leg, float t)
    {
        var from = points[leg];
        var to = points[leg + 1];
        var before = leg > 0 ? points[leg - 1] : 2 * from - to;
        var after = leg + 2 < points.Length ? points[leg + 2] : 2 * to - from;

        return .5f * (2 * from + (to - before) * t
            + (2 * before - 5 * from + 4 * to - after) * t * t
            + (3 * from - before - 3 * to + after) * t * t * t);
    }
}
