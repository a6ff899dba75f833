namespace LocalServer;

/// <summary>A way at an even pace, straight from bend to bend. Times are milliseconds.</summary>
sealed record Way(Coord From, Coord To, long Start, long End)
{
    /// <summary>Where it turns between both ends.</summary>
    public List<Coord> Bends { get; init; } = [];

    public static Way Standing(Coord place, long time) => new(place, place, time, time);

    /// <param name="route">Both ends included.</param>
    public static Way Along(IReadOnlyList<Coord> route, long start, long end) =>
        new(route[0], route[^1], start, end) { Bends = [.. route.Skip(1).SkipLast(1)] };

    public bool IsOver(long time) => time >= End;

    public Coord At(long time) => IsOver(time) ? To : Walked(time)[^1];

    /// <summary>The same way in the other direction, at other times.</summary>
    public Way Back(long start, long end) => Along([.. Points.Reverse()], start, end);

    /// <summary>The way back from where one is at that time to the beginning, as quickly as one has come.</summary>
    public Way Home(long time) => Along([.. Walked(time).Reverse()], time, time + Math.Min(time, End) - Start);

    /// <summary>Units a second. Never 0, or the client waits for ever.</summary>
    public float Speed => Math.Max(.001f, (float)(Points.Length * 1000 / Math.Max(1, End - Start)));

    /// <summary>Whether somebody who looks at an area may see any of it.</summary>
    public bool Crosses(Func<Coord, Coord, bool> isSeen)
    {
        var from = From;
        foreach (var bend in Bends)
        {
            if (isSeen(from, bend)) return true;
            from = bend;
        }

        return isSeen(from, To);
    }

    /// <summary>Where the client turns, one after the other.</summary>
    public IEnumerable<Coord> Turns => Bends.Append(To);

    IReadOnlyList<Coord> Points => [From, .. Bends, To];

    IReadOnlyList<Coord> Walked(long time) =>
        IsOver(time) ? Points : Points.UpTo(Math.Max(0, time - Start) / (double)(End - Start) * Points.Length);
}

/// <summary>Places one after the other, to each of which one goes straight.</summary>
static class Routes
{
    extension(TableSet tables)
    {
        /// <summary>Over land, with both ends.</summary>
        public IReadOnlyList<Coord> Route(Coord from, Coord to)
        {
            var bends = tables.WayBetween(new(from.X, from.Z), new(to.X, to.Z)).Skip(1).SkipLast(1);
            return [from, .. bends.Select(bend => new Coord { X = bend.X, Z = bend.Z }), to];
        }
    }

    extension(IReadOnlyList<Coord> route)
    {
        /// <summary>In units.</summary>
        public double Length
        {
            get
            {
                double length = 0;
                for (int leg = 1; leg < route.Count; leg++) length += route[leg - 1].DistanceTo(route[leg]);
                return length;
            }
        }

        /// <summary>The first part of the route, of that length in units. All of it if it isn't longer.</summary>
        public IReadOnlyList<Coord> UpTo(double length)
        {
            List<Coord> part = [route[0]];
            foreach (var next in route.Skip(1))
            {
                double leg = part[^1].DistanceTo(next);
                if (leg >= length)
                {
                    double share = leg == 0 ? 0 : Math.Max(0, length) / leg;
                    part.Add(part[^1].Towards(next, share));
                    return part;
                }

                part.Add(next);
                length -= leg;
            }

            return part;
        }

        /// <summary>The route without its first and its last part, whose lengths are given in units.</summary>
        public IReadOnlyList<Coord> Without(double first, double last)
        {
            double length = route.Length;
            IReadOnlyList<Coord> rest = [.. route.UpTo(length - last).Reverse()];
            return [.. rest.UpTo(rest.Length - first).Reverse()];
        }
    }
}

static class EntityPlaces
{
    extension(EntityInfo entity)
    {
        /// <summary>Where it is on its way.</summary>
        public Coord PlaceAt(long now)
        {
            if (entity.position.move is not { path: [_, ..] } move) return entity.position.position;

            var turns = move.path.Select(leg => leg.endCoord);
            return Way.Along([move.startCoord, .. turns], move.startTime, move.endTime).At(now);
        }
    }
}
