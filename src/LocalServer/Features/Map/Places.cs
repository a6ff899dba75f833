namespace LocalServer;

/// <summary>Distances and directions between places on the map. A <see cref="Coord"/> is in thousandths of a unit.</summary>
static class Places
{
    extension(Coord place)
    {
        /// <summary>In units of the world.</summary>
        public double DistanceTo(Coord other)
        {
            double x = place.X - (double)other.X;
            double z = place.Z - (double)other.Z;
            return Math.Sqrt(x * x + z * z) / 1000;
        }

        public Vector2 InUnits => new Vector2(place.X, place.Z) / 1000;

        /// <summary>The place without fractions of a unit.</summary>
        public Coord Whole => new() { X = place.X / 1000 * 1000, Z = place.Z / 1000 * 1000 };

        /// <param name="x">In units of the world.</param>
        /// <param name="z">In units of the world.</param>
        public Coord Moved(double x, double z)
        {
            int right = (int)(x * 1000);
            int up = (int)(z * 1000);
            return new() { X = place.X + right, Z = place.Z + up };
        }

        /// <param name="share">Share of the way to the other place, from 0 to 1.</param>
        public Coord Towards(Coord other, double share) => new()
        {
            X = Between(place.X, other.X, share),
            Z = Between(place.Z, other.Z, share),
        };

        /// <param name="units">The place in units of the world.</param>
        public static Coord Of(Vector2 units) => new() { X = (int)(units.X * 1000), Z = (int)(units.Y * 1000) };
    }

    extension(EntityInfo entity)
    {
        /// <summary>Returns the entity's position at this time, even if it is moving.</summary>
        public Coord CoordAt(long now)
        {
            if (entity.position.move is not { path: [_, ..] } move) return entity.position.position;

            var turns = move.path.Select(leg => leg.endCoord);
            return Way.Along([move.startCoord, .. turns], move.startTime, move.endTime).At(now);
        }
    }

    static int Between(int from, int to, double share) => (int)(from + share * (to - (long)from));
}
