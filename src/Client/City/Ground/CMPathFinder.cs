namespace Logic;

/// <summary>A point of a way, in half cells.</summary>
public readonly record struct CMWayPoint(int X, int Y);

/// <summary>
/// Finds the ways of the figures that walk about a city. It works in half cells, so that there is a path along the rim of every building
/// and between two that touch.
/// </summary>
public sealed class CMPathFinder(CMCtrl city)
{
    const float Straight = 1;
    const float Diagonal = 1.4f;
    const int None = -1;

    static readonly (int X, int Y, float Cost)[] dir =
    [
        (0, 1, Straight), (1, 0, Straight), (0, -1, Straight), (-1, 0, Straight),
        (1, 1, Diagonal), (1, -1, Diagonal), (-1, 1, Diagonal), (-1, -1, Diagonal),
    ];

    readonly int width = 2 * city.MapWidth, height = 2 * city.MapHeight;

    // One place for each half cell. The arrays are kept, so that a search allocates nothing but its answer.
    readonly bool[] isWall = new bool[4 * city.MapWidth * city.MapHeight];
    readonly Node[] nodes = new Node[4 * city.MapWidth * city.MapHeight];

    /// <summary>The open nodes as a binary heap, the most promising first.</summary>
    readonly int[] queue = new int[4 * city.MapWidth * city.MapHeight];

    int queueLength;

    /// <summary>Set when something was built or has gone.</summary>
    public bool NeedUpdate { get; set; } = true;

    /// <summary>The way with its first and its last point; null where there is none, or no need for one.</summary>
    public List<CMWayPoint>? FindPath(int startX, int startY, int endX, int endY)
    {
        if ((startX, startY) == (endX, endY))
        {
            D.Log("[CMPathFinder] FindPath : no need to find path.");
            return null;
        }

        Update();
        Array.Clear(nodes);
        queueLength = 0;
        int start = IndexOf(startX, startY), end = IndexOf(endX, endY);
        Open(start, None, cost: 0, Distance(startX, startY, endX, endY));
        while (queueLength > 0)
        {
            int current = Pop();
            if (current == end) return WayTo(end);

            Expand(current, endX, endY);
        }

        D.Log(
            "[CMPathFinder] FindPath : no valid path. start({0}, {1}) end({2}, {3}) path is null? {4}", startX, startY, endX, endY, true);
        return null;
    }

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

        // One half cell of the rim stays free, so a building of a single cell's width blocks nothing.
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

    List<CMWayPoint> WayTo(int end)
    {
        List<CMWayPoint> way = [];
        for (int at = end; at != None; at = nodes[at].Previous) way.Add(new(at / height, at % height));

        way.Reverse();
        return way;
    }

    void Open(int index, int previous, float cost, int rest)
    {
        nodes[index] = new() { State = State.Open, Previous = previous, Cost = cost, Rest = rest };

        int place = queueLength++;
        queue[place] = index;
        for (int parent = (place - 1) / 2; place > 0 && IsNearer(place, parent); parent = (place - 1) / 2)
        {
            Swap(place, parent);
            place = parent;
        }
    }

    int Pop()
    {
        Swap(0, --queueLength);
        for (int place = 0; place < queueLength / 2;)
        {
            int child = 2 * place + 1;
            if (child + 1 < queueLength && IsNearer(child + 1, child)) child++;
            if (IsNearer(place, child)) break;

            Swap(place, child);
            place = child;
        }

        int nearest = queue[queueLength];
        nodes[nearest].State = State.Closed;
        return nearest;
    }

    bool IsNearer(int place, int other) => nodes[queue[place]].Total < nodes[queue[other]].Total;

    void Swap(int place, int other) => (queue[place], queue[other]) = (queue[other], queue[place]);

    enum State : byte { New, Open, Closed }

    struct Node
    {
        public State State;
        public int Previous;

        /// <summary>What the way up to here costs.</summary>
        public float Cost;

        /// <summary>The least that the way on to the goal costs.</summary>
        public float Rest;

        public readonly float Total => Rest + Cost;
    }
}
