namespace Platform;

/// <summary>
/// Moves all agents once per frame: each steers towards its next stop and around others, and then those that overlap are pushed apart.
/// Neighbours are found through a hashed grid. The simulation is deterministic.
/// </summary>
static class Crowd
{
    /// <summary>How far an agent sees others, as a multiple of the distance at which they touch.</summary>
    const float Sight = 1.6f;

    /// <summary>Seconds that an agent looks ahead.</summary>
    const float LookAheadTime = .15f;

    /// <summary>Seconds for which an agent keeps to the side it has chosen, so that it doesn't waver in front of a group.</summary>
    const float SideKeepingTime = .5f;

    /// <summary>Maximum turn to either side, in steps of 30 degrees.</summary>
    const int MaxTurnSteps = 4;

    /// <summary>Seconds in which an agent accelerates to full speed.</summary>
    const float AccelerationTime = .1f;

    /// <summary>When two agents are pushed apart, the share of the movement made by the one that gives way.</summary>
    const float Yield = .9f;

    /// <summary>Smaller overlaps are ignored, so that a standing crowd comes to rest.</summary>
    const float Tolerance = .01f;

    const int SeparationRounds = 2;

    /// <summary>Cosine and sine of each turn, from the far right to the far left.</summary>
    static readonly Vector2[] turns =
    [
        .. Enumerable.Range(-MaxTurnSteps, 2 * MaxTurnSteps + 1)
            .Select(turn => new Vector2(float.CosPi(turn / 6f), float.SinPi(turn / 6f))),
    ];

    static Walker[] walkers = new Walker[64];
    static int[] firstInBucket = new int[256];
    static readonly List<(int A, int B)> pairs = [];
    static int count;

    /// <summary>All running agents.</summary>
    public static List<NavAgent> Agents { get; } = [];

    public static void Step()
    {
        float seconds = Clock.Delta;
        if (seconds <= 0 || Agents.Count == 0) return;

        Gather();
        FindPairs();
        foreach (var (a, b) in pairs)
        {
            MarkBlockedTurns(ref walkers[a], walkers[b]);
            MarkBlockedTurns(ref walkers[b], walkers[a]);
        }

        foreach (ref var walker in walkers.AsSpan(0, count)) Walk(ref walker, seconds);
        for (int round = 0; round < SeparationRounds; round++)
            foreach (var (a, b) in pairs) Separate(ref walkers[a], ref walkers[b], tieBreaker: a + b);
        foreach (ref var walker in walkers.AsSpan(0, count)) Settle(ref walker);
    }

    static void Gather()
    {
        if (walkers.Length < Agents.Count) walkers = new Walker[2 * Agents.Count];

        count = 0;
        foreach (var agent in Agents)
        {
            if (agent.Surface is not { } surface) continue;

            var world = agent.Transform.Position;
            var start = surface.Ground.Nearest(surface.ToGround(world));
            ref var walker = ref walkers[count++];
            walker = new() { Agent = agent, Surface = surface, Start = start, Place = start, Level = world.Y, Radius = agent.Radius };
            if (agent.Goal is { } goal && !agent.Stopped) HeadFor(goal, ref walker);
        }
    }

    /// <summary>Finds the next stop on the way to the goal, and clears the path of an agent that has arrived.</summary>
    static void HeadFor(Vector3 goal, ref Walker walker)
    {
        var agent = walker.Agent;
        var ground = walker.Surface.Ground;
        var end = ground.Nearest(walker.Surface.ToGround(goal));
        var stop = ground.NextWaypoint(walker.Start, end);
        bool isLastStop = stop == end;

        walker.Heading = (stop - walker.Start).Unit;
        walker.Room = Vector2.Distance(walker.Start, stop) - (isLastStop ? agent.StoppingDistance : 0);
        if (isLastStop && walker.Room <= Tolerance)
        {
            agent.ClearPath();
            walker.Heading = default;
        }

        walker.ExpectedVelocity = agent.IsBlocked ? agent.Velocity.XZ : walker.Heading * agent.Speed;
    }

    /// <summary>Lists each pair of walkers that are close enough to affect each other.</summary>
    static void FindPairs()
    {
        float cellSize = Tolerance;
        foreach (ref var walker in walkers.AsSpan(0, count))
            cellSize = Math.Max(cellSize, 2 * walker.Radius * Sight);

        if (firstInBucket.Length < 4 * count)
            firstInBucket = new int[BitOperations.RoundUpToPowerOf2((uint)(4 * count))];
        Array.Fill(firstInBucket, -1);
        pairs.Clear();

        for (int i = 0; i < count; i++)
        {
            ref var walker = ref walkers[i];
            int x = (int)MathF.Floor(walker.Place.X / cellSize);
            int y = (int)MathF.Floor(walker.Place.Y / cellSize);
            walker.Cell = (x, y);
            for (int around = 0; around < 9; around++)
                PairWithEarlier(i, (x + around % 3 - 1, y + around / 3 - 1));

            ref int first = ref Bucket(walker.Cell);
            walker.NextInBucket = first;
            first = i;
        }
    }

    static void PairWithEarlier(int index, (int X, int Y) cell)
    {
        ref var walker = ref walkers[index];
        for (int i = Bucket(cell); i >= 0; i = walkers[i].NextInBucket)
        {
            ref var other = ref walkers[i];
            float reach = (walker.Radius + other.Radius) * Sight;
            if (other.Cell != cell || Vector2.DistanceSquared(walker.Place, other.Place) >= reach * reach)
                continue;

            bool level = walker.Level < other.Level + other.Agent.Height && other.Level < walker.Level + walker.Agent.Height;
            if (level && ReferenceEquals(walker.Surface, other.Surface)) pairs.Add((i, index));
        }
    }

    /// <summary>The last walker added to the bucket of this cell, which other cells may share; -1 if there is none.</summary>
    static ref int Bucket((int X, int Y) cell) => ref firstInBucket[(cell.X * 73856093 ^ cell.Y * 19349663) & firstInBucket.Length - 1];

    /// <summary>
    /// Marks the turns at which the walker would collide with the other one. If the other has to give way, it is pushed aside instead.
    /// </summary>
    static void MarkBlockedTurns(ref Walker walker, in Walker other)
    {
        float speed = walker.Agent.Speed;
        if (walker.Heading == default || speed <= 0 || other.Agent.Priority > walker.Agent.Priority) return;

        // In the walker's own frame of reference: x is ahead, y is to the left.
        var toOther = InverseTurn(other.Place - walker.Place, walker.Heading);
        var drift = InverseTurn(other.ExpectedVelocity, walker.Heading);
        float touching = Math.Min(walker.Radius + other.Radius, toOther.Length()) - Tolerance;
        float horizon = Math.Min(LookAheadTime, walker.Room / speed);
        for (int turn = 0; turn < turns.Length; turn++)
        {
            var closing = turns[turn] * speed - drift;
            float nearestAt = Vector2.Dot(toOther, closing) / closing.LengthSquared();
            var nearest = toOther - closing * Math.Min(nearestAt, horizon);
            if (nearestAt > 0 && nearest.LengthSquared() < touching * touching) walker.BlockedTurns |= 1 << turn;
        }
    }

    static void Walk(ref Walker walker, float seconds)
    {
        var agent = walker.Agent;
        if (walker.Heading == default)
        {
            agent.Velocity = default;
            agent.IsBlocked = false;
            return;
        }

        int? turn = ChooseTurn(walker.BlockedTurns, agent.Swerving);
        agent.IsBlocked = turn != 0;
        agent.Swerving = turn is null or 0
            ? float.CopySign(Math.Max(0, Math.Abs(agent.Swerving) - seconds), agent.Swerving)
            : Math.Sign(turn.Value) * SideKeepingTime;

        var targetVelocity = turn is { } chosen ? Turn(walker.Heading, turns[MaxTurnSteps + chosen]) * agent.Speed : default;
        var velocity = agent.Velocity.XZ;
        float maxChange = Math.Max(agent.Speed, velocity.Length()) * seconds / AccelerationTime;
        velocity += ClampLength(targetVelocity - velocity, maxChange);

        var step = ClampLength(velocity * seconds, walker.Room);
        walker.Place += step;
        agent.Velocity = (step / seconds).OnGround;
    }

    /// <summary>
    /// The smallest free turn on the side already chosen. Otherwise the smallest overall, preferably to the right. Null if none is free.
    /// </summary>
    static int? ChooseTurn(int barred, float side)
    {
        for (int turn = 0; turn <= MaxTurnSteps && side != 0; turn++)
            if (IsFree(turn * Math.Sign(side))) return turn * Math.Sign(side);

        for (int turn = 0; turn <= MaxTurnSteps; turn++)
        {
            if (IsFree(-turn)) return -turn;
            if (IsFree(turn)) return turn;
        }

        return null;

        bool IsFree(int turn) => (barred >> MaxTurnSteps + turn & 1) == 0;
    }

    static void Separate(ref Walker a, ref Walker b, int tieBreaker)
    {
        var offset = b.Place - a.Place;
        float overlap = a.Radius + b.Radius - offset.Length();
        if (overlap <= Tolerance) return;

        var direction = offset.Unit;
        if (direction == default) direction = AnyDirection(tieBreaker);

        var push = direction * (overlap / 2);
        float shareOfA = a.Agent.Priority.CompareTo(b.Agent.Priority) switch
        {
            > 0 => Yield,
            < 0 => 1 - Yield,
            _ => .5f,
        };
        a.Place -= push * shareOfA;
        b.Place += push * (1 - shareOfA);
    }

    /// <summary>For two walkers in exactly the same place: any direction, but not a random one.</summary>
    static Vector2 AnyDirection(int tieBreaker)
    {
        var (sin, cos) = MathF.SinCos(tieBreaker);
        return new(cos, sin);
    }

    static void Settle(ref Walker walker)
    {
        var ground = walker.Surface.Ground;
        var place = ground.Nearest(walker.Place);

        // Don't let a walker be pushed through a thin wall.
        if (!ground.IsClear(walker.Start, place)) place = walker.Start;
        walker.Agent.StepTo(walker.Surface.ToWorld(place, walker.Level));
        walker = default;
    }

    static Vector2 Turn(Vector2 vector, Vector2 by) => new(vector.X * by.X - vector.Y * by.Y, vector.X * by.Y + vector.Y * by.X);
    static Vector2 InverseTurn(Vector2 vector, Vector2 by) => Turn(vector, by with { Y = -by.Y });
    static Vector2 ClampLength(Vector2 vector, float length) => vector.Length() > length ? vector.Unit * length : vector;

    /// <summary>An agent during one step, in the space of its surface.</summary>
    struct Walker
    {
        public NavAgent Agent;
        public NavSurface Surface;
        public Vector2 Start, Place;
        public float Radius;

        /// <summary>Its height in world space.</summary>
        public float Level;

        /// <summary>Unit vector to its next stop; zero if it isn't walking.</summary>
        public Vector2 Heading;

        /// <summary>The velocity that others assume for it.</summary>
        public Vector2 ExpectedVelocity;

        /// <summary>Bit mask of the turns that are blocked.</summary>
        public int BlockedTurns;

        /// <summary>How far it may still walk towards its next stop.</summary>
        public float Room;

        public (int X, int Y) Cell;
        public int NextInBucket;
    }
}
