using System.Globalization;
using System.Text;
using Clipper2Lib;
using Skeln.Map;
using Skeln.Map.Geo;
using Skeln.Map.Nav;

namespace MapBuilder;

/// <summary>
/// Linear features of the land: rivers and roads (which find their own path between the given points), bridges where the two cross, and the
/// borders of regions. Each one becomes a separate template.
/// </summary>
sealed class LandLines
{
    /// <summary>In units. Troops can only cross rivers on bridges.</summary>
    const float RiverWidth = 5.5f, BridgeWidth = 5, BridgeLength = 12;

    /// <summary>In units. Rivers extend this far beyond the shore into the water, and borders end this far before it.</summary>
    const float ShoreMargin = 6;

    /// <summary>About how far roads keep from water and rock, in units.</summary>
    const float RoadMargin = 14;

    /// <summary>The approximate distance between two points of a finished river or road, in units.</summary>
    const float Step = 3;

    /// <summary>Minimum distance between two bends of a river or road, in units. Bends that are closer are left out.</summary>
    const float MinBendDistance = 30;

    /// <summary>Length in units of the part at the end of a road that gets thinner, if the road doesn't lead to another one.</summary>
    const float RoadTaperLength = 60;

    readonly LandSource land;
    readonly List<Vector2[]> rivers = [], roads = [], bridges = [], borders = [];

    public LandLines(WorldPlan plan, LandSource land)
    {
        this.land = land;
        var dry = WalkableGround.Build(plan, land, RoadMargin, rivers: []);
        var navMgr = NaviMgr.Create(Utils.F2I(LandSource.Side * LandSource.Cell), Utils.F2I(LandSource.Side * LandSource.Cell), dry);

        // Add all rivers before the roads, which need bridges over them.
        foreach (var line in plan.Lines.FindAll(line => line.Kind == "river")) AddRiver(navMgr, line.Points);
        foreach (var line in plan.Lines.FindAll(line => line.Kind == "road")) AddRoad(navMgr, line.Points);
        foreach (var line in plan.Lines.FindAll(line => line.Kind == "border"))
        {
            var region = plan.Regions.Find(region => region.Name == line.Land)
                ?? throw new InvalidDataException($"{WorldPlan.FileName}: there is no region \"{line.Land}\".");
            AddBorder(region);
        }
    }

    /// <summary>The areas covered by rivers, without their bridges.</summary>
    public Paths64 Rivers => Clipper.Difference(Widen(rivers, RiverWidth), Widen(bridges, BridgeWidth), FillRule.NonZero);

    /// <summary>Areas where building is blocked by rivers and roads.</summary>
    public Paths64 Blocked => Clipper.Union(Widen(rivers, RiverWidth + 2), Widen(roads, 2), FillRule.NonZero);

    /// <summary>All lines, with their file names without extension.</summary>
    public IEnumerable<(string Name, string Kind, Vector2[] Points)> All =>
    [
        .. rivers.Select((points, i) => ($"river{i + 1}", "river", points)),
        .. roads.Select((points, i) => ($"road{i + 1}", "road", points)),
        .. bridges.Select((points, i) => ($"bridge{i + 1}", "bridge", points)),
        .. borders.Select((points, i) => ($"border{i + 1}", "border", points)),
    ];

    public static Rect BoundsOf(Vector2[] points) => Rect.Between(points.Aggregate(Vector2.Min), points.Aggregate(Vector2.Max));

    /// <summary>Returns the template for a line. Its origin is the centre of the line.</summary>
    public string Template(string kind, Vector2[] points, Vector2 middle)
    {
        var text = new StringBuilder();
        foreach (var point in points)
            text.Append(CultureInfo.InvariantCulture, $"{point.X - middle.X:0.##} {point.Y - middle.Y:0.##} ");
        string tip = kind == "road" && HasOpenEnd(points) ? $" tip=\"{RoadTaperLength}\"" : "";
        return $"<node><map-{kind} points=\"{text.ToString().TrimEnd()}\"{tip}/></node>\n";
    }

    void AddRiver(NaviMgr navMgr, Vector2[] points)
    {
        var line = Curve([points[0], .. Way(navMgr, points[1..^1]), points[^1]]);
        rivers.Add(TrimEnds(line, place => DistanceToWater(place) > -ShoreMargin));
    }

    void AddRoad(NaviMgr navMgr, Vector2[] points)
    {
        var road = Curve(Way(navMgr, points));
        roads.Add(road);
        bridges.AddRange(rivers.SelectMany(river => BridgesOver(river, road)));
    }

    void AddBorder(WorldPlan.Region region)
    {
        foreach (var rim in Outlines.Of(land.Distances(region)))
            borders.AddRange(Runs([.. rim.Select(PositionOf), PositionOf(rim[0])], place => DistanceToWater(place) > ShoreMargin));
    }

    /// <summary>Whether the end of a road isn't connected to another road or to its own start.</summary>
    bool HasOpenEnd(Vector2[] road) =>
        roads.SelectMany(points => points).Count(point => Vector2.Distance(point, road[^1]) < Step / 2) == 1;

    /// <summary>In units, and below 0 in the water.</summary>
    float DistanceToWater(Vector2 place) => land.DistanceTo("land", place.X, place.Y);

    static Vector2[] Way(NaviMgr navMgr, Vector2[] points)
    {
        List<Vector2> path = [points[0]];
        for (int i = 1; i < points.Length; i++)
        {
            var leg = navMgr.Route(GeoUtils.Vector3ToCoord(points[i - 1].OnGround), GeoUtils.Vector3ToCoord(points[i].OnGround));
            if (leg.Count == 0)
                throw new InvalidDataException($"{WorldPlan.FileName}: there is no path from {points[i - 1]} to {points[i]}.");

            path.AddRange(leg.Skip(1).Select(bend => GeoUtils.CoordToVector3(bend).XZ));
        }

        return [.. path];
    }

    /// <summary>Returns a smooth curve along the path.</summary>
    static Vector2[] Curve(Vector2[] path)
    {
        var points = RemoveCloseBends(path);
        List<Vector2> curve = [];
        for (int i = 0; i + 1 < points.Length; i++)
        {
            Vector2 from = points[i], to = points[i + 1];
            float length = Vector2.Distance(from, to);

            // Scale the tangents to the length of this segment. Otherwise, long neighbours would distort short segments.
            var leave = Tangent(points[Math.Max(i - 1, 0)], to, length);
            var arrive = Tangent(from, points[Math.Min(i + 2, points.Length - 1)], length);
            int steps = Math.Max(1, (int)(length / Step));
            for (int step = 0; step < steps; step++)
                curve.Add(Hermite(from, leave, to, arrive, (float)step / steps));
        }

        return [.. curve, points[^1]];

        static Vector2 Tangent(Vector2 before, Vector2 after, float length) => (after - before).Unit * length;

        static Vector2 Hermite(Vector2 from, Vector2 leave, Vector2 to, Vector2 arrive, float t)
        {
            float t2 = t * t, t3 = t2 * t;
            return (2 * t3 - 3 * t2 + 1) * from + (t3 - 2 * t2 + t) * leave + (3 * t2 - 2 * t3) * to + (t3 - t2) * arrive;
        }
    }

    /// <summary>Removes bends that are too close to the previous one or to the end.</summary>
    static Vector2[] RemoveCloseBends(Vector2[] path)
    {
        List<Vector2> result = [path[0]];
        foreach (var bend in path.Skip(1).SkipLast(1))
        {
            if (Vector2.Distance(bend, result[^1]) > MinBendDistance && Vector2.Distance(bend, path[^1]) > MinBendDistance)
                result.Add(bend);
        }

        return [.. result, path[^1]];
    }

    /// <summary>Removes the points at both ends that don't match the condition.</summary>
    static Vector2[] TrimEnds(Vector2[] line, Predicate<Vector2> belongs)
    {
        int first = Array.FindIndex(line, belongs);
        if (first < 0) throw new InvalidDataException($"{WorldPlan.FileName}: the river at {line[0]} is entirely in water.");

        int last = Array.FindLastIndex(line, belongs);
        return line[first..(last + 1)];
    }

    static IEnumerable<Vector2[]> Runs(Vector2[] line, Predicate<Vector2> belongs)
    {
        for (int first = 0; first < line.Length; first++)
        {
            int end = first;
            while (end < line.Length && belongs(line[end])) end++;
            if (end - first > 1) yield return line[first..end];
            first = end;
        }
    }

    static IEnumerable<Vector2[]> BridgesOver(Vector2[] river, Vector2[] road)
    {
        for (int i = 1; i < road.Length; i++)
        {
            for (int j = 1; j < river.Length; j++)
            {
                if (!Utils.SegmentSegmentIntersectionTest(road[i - 1], road[i], river[j - 1], river[j]))
                    continue;

                var along = (road[i] - road[i - 1]).Unit * BridgeLength / 2;
                yield return [road[i] - along, road[i] + along];
            }
        }
    }

    static Paths64 Widen(List<Vector2[]> lines, float width)
    {
        Paths64 paths = [.. lines.Select(line => new Path64(line.Select(ToPoint)))];
        var simple = Clipper.SimplifyPaths(paths, Utils.UpScale(.4f), isClosedPaths: false);
        return Clipper.InflatePaths(simple, Utils.UpScale(width / 2), JoinType.Bevel, EndType.Butt);
    }

    static Point64 ToPoint(Vector2 place) => new(Utils.UpScale(place.X), Utils.UpScale(place.Y));
    static Vector2 PositionOf(Point64 point) => new((float)Utils.DownScale(point.X), (float)Utils.DownScale(point.Y));
}
