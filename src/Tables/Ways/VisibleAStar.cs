namespace Skeln.Map.Nav;

using Skeln.Map.Geo;

/// <summary>
/// Looks for the row of doors between two places. Each door is gone through where the straight line to the end cuts it, or at the end of
/// the door that lies nearer to it, and costs the way from the door before. Between two searches nothing needs to be cleared.
/// </summary>
sealed class VisibleAStar(Mesh mesh)
{
    readonly Step[] mSteps = new Step[mesh.edges.Length];
    readonly PriorityQueue<int, uint> mWaiting = new();
    int mSearch;

    /// <summary>False when there is no way.</summary>
    /// <param name="path">Gets the doors in order, without start and end.</param>
    public bool FindPath(int startTriangle, int endTriangle, List<Edge> path)
    {
        path.Clear();
        mSearch++;
        mWaiting.Clear();
        mSteps[Mesh.StartEdgeID] = new(mSearch, Mesh.StubIndex, Length: 0, Priority: 0);
        mWaiting.Enqueue(Mesh.StartEdgeID, 0);

        while (mWaiting.TryDequeue(out int id, out uint priority))
        {
            ref var step = ref mSteps[id];
            if (step.IsDone || step.Priority != priority || !mesh.edges[id].IsWalkable(mesh)) continue;
            if (id == Mesh.EndEdgeID) return Collect(path);

            step.IsDone = true;
            if (id == Mesh.StartEdgeID)
            {
                Enter(startTriangle, id);
                continue;
            }

            Enter(mesh.edges[id].AdjacentTriangle0, id);
            Enter(mesh.edges[id].AdjacentTriangle1, id);
        }

        return false;

        void Enter(int triangle, int from)
        {
            if (triangle == endTriangle)
            {
                Reach(Mesh.EndEdgeID, from);
                return;
            }

            // Out of the first triangle there is no second start.
            if (triangle == startTriangle && from != Mesh.StartEdgeID) return;

            foreach (int door in mesh.triangles[triangle].EdgeIDs)
                if (door != from && mesh.IsAdjacencyEdge(door)) Reach(door, from);
        }
    }

    void Reach(int id, int from)
    {
        ref var step = ref mSteps[id];
        if (step.Search != mSearch) step = new(mSearch, Mesh.StubIndex, uint.MaxValue, uint.MaxValue);
        if (step.IsDone) return;

        var before = mesh.edges[from].WtCoord;
        var end = mesh.edges[Mesh.EndEdgeID].WtCoord;
        var door = mesh.edges[id];
        door.WtCoord = CrossingOf(door, before, end);

        uint length = mSteps[from].Length + (uint)GeoUtils.CalDstCoordToCoord(before, door.WtCoord);
        if (length >= step.Length) return;

        uint priority = length + (uint)GeoUtils.CalDstCoordToCoord(end, door.WtCoord);
        step = new(mSearch, from, length, priority);
        mWaiting.Enqueue(id, priority);
    }

    static Coord CrossingOf(Edge door, Coord before, Coord end)
    {
        Coord first = door.Vertice0.Coord, second = door.Vertice1.Coord;
        if (GeoUtils.GetCrossCoord(before, end, first, second, out var crossing)) return crossing;

        return GeoUtils.Smaller(GeoUtils.CalDstCoordToCoord(first, end), GeoUtils.CalDstCoordToCoord(second, end)) ? first : second;
    }

    bool Collect(List<Edge> path)
    {
        for (int id = mSteps[Mesh.EndEdgeID].From; id != Mesh.StartEdgeID; id = mSteps[id].From)
            path.Add(mesh.edges[id]);
        path.Reverse();
        return true;
    }

    /// <param name="Search">The one that wrote it; all else is old.</param>
    /// <param name="Length">Of the way there, in thousandths of a unit.</param>
    record struct Step(int Search, int From, uint Length, uint Priority)
    {
        public bool IsDone;
    }
}
