/// <summary>A smooth way that passes through given points.</summary>
public static class CatmullRom
{
    const int StepsPerLeg = 10;

    /// <summary>The points of the way after its first one.</summary>
    public static Vector3[] Through(params Vector3[] points)
    {
        var way = new Vector3[(points.Length - 1) * StepsPerLeg];
        for (int i = 0; i < way.Length; i++)
            way[i] = At(points, i / StepsPerLeg, (i % StepsPerLeg + 1f) / StepsPerLeg);
        return way;
    }

    // Before the first and after the last point the way would go straight on.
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
