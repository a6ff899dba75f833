namespace Skeln.Map.Nav;

using Skeln.Map.Geo;

/// <summary>
/// Finds the sequence of doors between two positions with A*. A path crosses each door on the straight line to its destination, or else
/// at the corner that is closer to the destination. The cost is the distance from the previous door.
/// </summary>
sealed class VisibleAStar(Mesh mesh)
{
    readonly Step[] steps = new Step[mesh.edges.Length];
    readonly PriorityQueue<int, uint> waiting = new();
    int search;

    /// <summary>Returns false if there is no path.</summary>
    /// <param name="path">Receives the doors in order, without the start and the end.</param>
    public bool FindPath(int startTriangle, int endTriangle, List<Edge> path)
    {
        path.Clear();
        search++;
        waiting.Clear();
        steps[Mesh.StartEdgeID] = new(search, Mesh.StubIndex, Length: 0, Priority: 0);
        waiting.Enqueue(Mesh.StartEdgeID, 0);

        while (waiting.TryDequeue(out int id, out uint priority))
        {
            ref var step = ref steps[id];
            if (step.IsDone || step.Priority != priority || !mesh.edges[id].IsWalkable(mesh)) continue;
            if (id == Mesh.EndEdgeID)
            {
                Collect(path);
                return true;
            }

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

            // Never return to the first triangle, since it was already left through all its doors.
            if (triangle == startTriangle && from != Mesh.StartEdgeID) return;

            foreach (int door in mesh.triangles[triangle].EdgeIDs)
                if (door != from && mesh.IsAdjacencyEdge(door)) Reach(door, from);
        }
    }

    void Reach(int id, int from)
    {
        ref var step = ref steps[id];
        if (step.Search != search) step = new(search, Mesh.StubIndex, uint.MaxValue, uint.MaxValue);
        if (step.IsDone) return;

        var before = mesh.edges[from].WtCoord;
        var end = mesh.edges[Mesh.EndEdgeID].WtCoord;
        var door = mesh.edges[id];
        door.WtCoord = CrossingOf(door, before, end);

        uint length = steps[from].Length + (uint)GeoUtils.CalDstCoordToCoord(before, door.WtCoord);
        if (length >= step.Length) return;

        uint priority = length + (uint)GeoUtils.CalDstCoordToCoord(end, door.WtCoord);
        step = new(search, from, length, priority);
        waiting.Enqueue(id, priority);
    }

    static Coord CrossingOf(Edge door, Coord before, Coord end)
    {
        Coord first = door.Vertice0.Coord, second = door.Vertice1.Coord;
        if (GeoUtils.GetCrossCoord(before, end, first, second, out var crossing)) return crossing;

        return GeoUtils.Smaller(GeoUtils.CalDstCoordToCoord(first, end), GeoUtils.CalDstCoordToCoord(second, end)) ? first : second;
    }

    void Collect(List<Edge> path)
    {
        for (int id = steps[Mesh.EndEdgeID].From; id != Mesh.StartEdgeID; id = steps[id].From)
            path.Add(mesh.edges[id]);
        path.Reverse();
    }

    /// <param name="Search">Number of the search that wrote this step. Steps of earlier searches are ignored.</param>
    /// <param name="Length">Length of the path so far, in thousandths of a unit.</param>
    record struct Step(int Search, int From, uint Length, uint Priority)
    {
        public bool IsDone;
    }
}
