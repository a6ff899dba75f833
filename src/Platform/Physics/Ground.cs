namespace Platform;

/// <summary>
/// Polygons with holes, and the shortest paths across them. Paths only bend at posts, which are placed slightly away from the corners.
/// </summary>
sealed class Ground
{
    /// <summary>Points outside are moved this far inside an edge, so that rounding errors can't put them outside again.</summary>
    const float Inset = .005f;

    /// <summary>Distance of a post from its corner. The second is used if there is no room for the first.</summary>
    static readonly float[] clearances = [.3f, .02f];

    readonly Vector2[][] areas, holes;
    readonly (Vector2 From, Vector2 To)[] edges;
    readonly Vector2[] posts;

    /// <summary>Length of the shortest path between each pair of posts.</summary>
    readonly float[,] ways;

    public Ground(Vector2[][] areas, Vector2[][] holes)
    {
        this.areas = areas;
        this.holes = holes;
        edges = [.. areas.Concat(holes).SelectMany(EdgesOf)];
        posts = [.. edges.SelectMany((edge, i) => edges.Take(i).SelectMany(other => WaypointsAt(edge, other))).Distinct()];
        ways = MeasurePaths();

        static IEnumerable<(Vector2, Vector2)> EdgesOf(Vector2[] outline) =>
            outline.Select((corner, i) => (corner, outline[(i + 1) % outline.Length]));
    }

    public bool Contains(Vector2 point) => IsInsideAny(areas, point) && !IsInsideAny(holes, point);

    public Vector2 Nearest(Vector2 point)
    {
        if (Contains(point)) return point;

        var nearest = point;
        float minDistance = float.PositiveInfinity;
        foreach (var (from, to) in edges)
        {
            var along = (to - from).Unit;
            var aside = new Vector2(-along.Y, along.X) * Inset;
            float onEdge = Math.Min(Vector2.Dot(point - from, along), Vector2.Distance(from, to) - Inset);
            var foot = from + along * Math.Max(Inset, onEdge);
            float distance = Vector2.DistanceSquared(foot, point);
            if (distance >= minDistance) continue;

            if (Contains(foot + aside))
                nearest = foot + aside;
            else if (Contains(foot - aside))
                nearest = foot - aside;
            else
                continue;

            minDistance = distance;
        }

        return nearest;
    }

    /// <summary>Whether the straight line from a point on the ground stays on it.</summary>
    public bool IsClear(Vector2 start, Vector2 end)
    {
        var line = end - start;
        foreach (var (from, to) in edges)
        {
            var edge = to - from;
            float slant = Vector2.Cross(line, edge);
            float onLine = Vector2.Cross(from - start, edge) / slant;
            float onEdge = Vector2.Cross(from - start, line) / slant;

            // An edge between two areas doesn't block the way.
            if (onLine is >= 0 and <= 1 && onEdge is >= 0 and <= 1 && !Contains(start + line * onLine + line.Unit * (Inset / 5)))
                return false;
        }

        return true;
    }

    /// <summary>
    /// The next point on the way to the goal. It is the goal itself if nothing is in between, or if there is no path at all.
    /// </summary>
    public Vector2 NextWaypoint(Vector2 place, Vector2 goal)
    {
        if (IsClear(place, goal)) return goal;

        Span<float> toGoal = stackalloc float[posts.Length];
        for (int i = 0; i < posts.Length; i++) toGoal[i] = DirectDistance(posts[i], goal);

        var next = goal;
        float minLength = float.PositiveInfinity;
        for (int first = 0; first < posts.Length; first++)
        {
            float leg = DirectDistance(place, posts[first]);
            if (leg is < Inset or float.PositiveInfinity) continue;

            for (int last = 0; last < posts.Length; last++)
            {
                float length = leg + ways[first, last] + toGoal[last];
                if (length >= minLength) continue;

                next = posts[first];
                minLength = length;
            }
        }

        return next;
    }

    static bool IsInsideAny(Vector2[][] outlines, Vector2 point)
    {
        foreach (var outline in outlines)
            if (IsInside(outline, point)) return true;

        return false;
    }

    /// <summary>
    /// Whether the outline contains the point: a line from it to the right then crosses the outline an odd number of times.
    /// </summary>
    static bool IsInside(Vector2[] outline, Vector2 point)
    {
        bool isInside = false;
        for (int i = 0, before = outline.Length - 1; i < outline.Length; before = i++)
        {
            Vector2 a = outline[i], b = outline[before];
            bool isBetween = a.Y > point.Y != b.Y > point.Y;
            if (isBetween && point.X < a.X + (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y)) isInside = !isInside;
        }

        return isInside;
    }

    float DirectDistance(Vector2 from, Vector2 to) => IsClear(from, to) ? Vector2.Distance(from, to) : float.PositiveInfinity;

    /// <summary>
    /// Edges that meet form four corners. If exactly one is blocked, paths bend around it, and the post is placed on the opposite side.
    /// </summary>
    IEnumerable<Vector2> WaypointsAt((Vector2 From, Vector2 To) a, (Vector2 From, Vector2 To) b)
    {
        Vector2 u = (a.To - a.From).Unit, v = (b.To - b.From).Unit;
        float onA = Vector2.Cross(b.From - a.From, v) / Vector2.Cross(u, v);
        float onB = Vector2.Cross(b.From - a.From, u) / Vector2.Cross(u, v);
        if (!Reaches(a, onA) || !Reaches(b, onB)) return [];

        var meeting = a.From + u * onA;
        Vector2[] corners = [(u + v).Unit, (u - v).Unit, -(u + v).Unit, -(u - v).Unit];
        Vector2[] closed = [.. corners.Where(corner => !Contains(meeting + corner * Inset))];
        if (closed.Length != 1) return [];

        return clearances.Select(clearance => meeting - closed[0] * clearance).Where(Contains).Take(1);

        static bool Reaches((Vector2 From, Vector2 To) edge, float along) =>
            along > -Inset && along < Vector2.Distance(edge.From, edge.To) + Inset;
    }

    float[,] MeasurePaths()
    {
        int count = posts.Length;
        float[,] lengths = new float[count, count];
        for (int a = 0; a < count; a++)
        {
            for (int b = 0; b < count; b++)
                lengths[a, b] = DirectDistance(posts[a], posts[b]);
        }

        for (int via = 0; via < count; via++)
        {
            for (int a = 0; a < count; a++)
            {
                for (int b = 0; b < count; b++)
                    lengths[a, b] = Math.Min(lengths[a, b], lengths[a, via] + lengths[via, b]);
            }
        }

        return lengths;
    }
}
