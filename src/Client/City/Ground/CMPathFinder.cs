namespace Logic;

/// <summary>A point on a path, in half cells.</summary>
public readonly record struct CMWayPoint(int X, int Y);

/// <summary>
/// Finds paths for the people who walk around a city. Works in half cells, so that there is a path along the edge of every building, and
/// between two adjacent ones.
/// </summary>
public sealed class CMPathFinder(CMCtrl city)
{
    const float StraightCost = 1;
    const float DiagonalCost = 1.4f;
    const int None = -1;

    static readonly (int X, int Y, float Cost)[] dir =
    [
        (0, 1, StraightCost), (1, 0, StraightCost), (0, -1, StraightCost), (-1, 0, StraightCost),
        (1, 1, DiagonalCost), (1, -1, DiagonalCost), (-1, 1, DiagonalCost), (-1, -1, DiagonalCost),
    ];

    readonly int width = 2 * city.MapWidth, height = 2 * city.MapHeight;

    // One element for each half cell. All searches use the same arrays.
    readonly bool[] isWall = new bool[4 * city.MapWidth * city.MapHeight];
    readonly Node[] nodes = new Node[4 * city.MapWidth * city.MapHeight];

    /// <summary>
    /// Nodes that have been reached but not expanded. Their priorities aren't updated if a cheaper path to them is found.
    /// </summary>
    readonly PriorityQueue<int, float> waiting = new();

    /// <summary>Must be set when a building has been added or removed.</summary>
    public bool NeedUpdate { get; set; } = true;

    /// <summary>Returns the path with its first and last point. Null if there is none, or if the start is already the end.</summary>
    public List<CMWayPoint>? FindPath(int startX, int startY, int endX, int endY)
    {
        if ((startX, startY) == (endX, endY))
        {
            D.Log("[CMPathFinder] FindPath : no need to find path.");
            return null;
        }

        Update();
        Array.Clear(nodes);
        waiting.Clear();
        int end = IndexOf(endX, endY);
        Open(IndexOf(startX, startY), None, cost: 0, Distance(startX, startY, endX, endY));
        while (waiting.TryDequeue(out int nearest, out _))
        {
            if (nearest == end) return PathTo(end);

            nodes[nearest].State = State.Closed;
            Expand(nearest, endX, endY);
        }

        D.Log("[CMPathFinder] FindPath : no valid path. start({0}, {1}) end({2}, {3}) path is null? True", startX, startY, endX, endY);
        return null;
    }

    /// <summary>Estimates the cost of a path, assuming only straight steps.</summary>
    static int Distance(int x1, int y1, int x2, int y2) => Math.Abs(x1 - x2) + Math.Abs(y1 - y2);

    int IndexOf(int x, int y) => x * height + y;

    void Update()
    {
        if (!NeedUpdate) return;

        NeedUpdate = false;
        Array.Clear(isWall);
        for (int x = 0; x < city.MapWidth; x++)
        {
            for (int y = 0; y < city.MapHeight; y++)
                if (city.GetBuildingGridType(x, y) == CityGround.TDeadSpace) Block(2 * x, 2 * y, 2, 2);
        }

        // The outermost half cells of a building stay free, so buildings that are only one cell wide don't block anything.
        foreach (var (_, rect, _) in city.Buildings.Where(building => building.IsPathBlock))
            Block(2 * rect.X + 1, 2 * rect.Y + 1, 2 * rect.Width - 2, 2 * rect.Height - 2);
    }

    void Block(int left, int bottom, int columns, int rows)
    {
        for (int x = left; x < left + columns; x++) isWall.AsSpan(IndexOf(x, bottom), rows).Fill(true);
    }

    void Expand(int current, int endX, int endY)
    {
        var (x, y) = Math.DivRem(current, height);
        float costSoFar = nodes[current].Cost;
        foreach (var (stepX, stepY, cost) in dir)
        {
            int nextX = x + stepX, nextY = y + stepY;
            if ((uint)nextX >= (uint)width || (uint)nextY >= (uint)height) continue;

            int next = IndexOf(nextX, nextY);
            if (isWall[next]) continue;

            ref var node = ref nodes[next];
            float costToNext = costSoFar + cost;
            if (node.State == State.New)
            {
                Open(next, current, costToNext, Distance(nextX, nextY, endX, endY));
            }
            else if (node.State == State.Open && costToNext < node.Cost)
            {
                node.Previous = current;
                node.Cost = costToNext;
            }
        }
    }

    List<CMWayPoint> PathTo(int end)
    {
        List<CMWayPoint> path = [];
        for (int at = end; at != None; at = nodes[at].Previous) path.Add(new(at / height, at % height));

        path.Reverse();
        return path;
    }

    void Open(int index, int previous, float cost, int rest)
    {
        nodes[index] = new() { State = State.Open, Previous = previous, Cost = cost };
        waiting.Enqueue(index, cost + rest);
    }

    enum State : byte { New, Open, Closed }

    struct Node
    {
        public State State;
        public int Previous;

        /// <summary>Cost of the path to this node.</summary>
        public float Cost;
    }
}
