namespace LocalServer;

/// <summary>Routes on the map: lists of places, with a straight line from each to the next.</summary>
static class Routes
{
    extension(TableSet tables)
    {
        /// <summary>Returns a route over land, including both ends.</summary>
        public IReadOnlyList<Coord> Route(Coord from, Coord to)
        {
            var bends = tables.RouteBetween(new(from.X, from.Z), new(to.X, to.Z)).Skip(1).SkipLast(1);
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

        /// <summary>Returns the first part of the route with this length in units, or all of it if it isn't longer.</summary>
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

        /// <summary>Returns the route without its first and last part, whose lengths are given in units.</summary>
        public IReadOnlyList<Coord> Without(double first, double last)
        {
            double length = route.Length;
            IReadOnlyList<Coord> rest = [.. route.UpTo(length - last).Reverse()];
            return [.. rest.UpTo(rest.Length - first).Reverse()];
        }
    }
}
