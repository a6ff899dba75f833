using System.Numerics;

namespace LocalServer;

/// <summary>Knows where something can stand on the land. Lengths are units of the world.</summary>
sealed class GroundFeature(TableSet tables)
{
    readonly FreeGround land = FreeGround.Read(tables.Source);

    /// <summary>Whether a circle there lies in the field and touches neither water, woods nor rock.</summary>
    public bool IsFree(Coord place, double radius)
    {
        var (x, z) = (place.X / 1000f, place.Z / 1000f);
        return FreeGround.IsInField(x, z) && land.IsFree(x, z, (float)radius);
    }

    /// <summary>Looks around the wanted place in growing rings, at whole units, since clients send no others.</summary>
    /// <returns>Null when there is nothing far and wide.</returns>
    public Coord? FreeNear(Coord wanted, double radius, Predicate<Coord> suits)
    {
        const int step = 4, farthest = 800;
        for (int distance = 0; distance <= farthest; distance += step)
        {
            int places = Math.Max(1, (int)(Math.Tau * distance / step));
            for (int place = 0; place < places; place++)
            {
                double turn = Math.Tau * place / places;
                var found = wanted.Moved(distance * Math.Cos(turn), distance * Math.Sin(turn)).Whole;
                if (IsFree(found, radius) && suits(found)) return found;
            }
        }
        return null;
    }
}

static class Places
{
    extension(Coord place)
    {
        /// <summary>In units of the world.</summary>
        public double DistanceTo(Coord other)
        {
            double x = place.X - (double)other.X, z = place.Z - (double)other.Z;
            return Math.Sqrt(x * x + z * z) / 1000;
        }

        public Vector2 InUnits => new Vector2(place.X, place.Z) / 1000;

        public Coord Whole => new() { X = place.X / 1000 * 1000, Z = place.Z / 1000 * 1000 };

        /// <param name="x">In units of the world.</param>
        /// <param name="z">In units of the world.</param>
        public Coord Moved(double x, double z)
        {
            int right = (int)(x * 1000), up = (int)(z * 1000);
            return new() { X = place.X + right, Z = place.Z + up };
        }

        /// <param name="share">Of the way to there, from 0 to 1.</param>
        public Coord Towards(Coord other, double share) => new() { X = Between(place.X, other.X, share), Z = Between(place.Z, other.Z, share) };

        /// <param name="units">Of the world.</param>
        public static Coord Of(Vector2 units) => new() { X = (int)(units.X * 1000), Z = (int)(units.Y * 1000) };
    }

    static int Between(int from, int to, double share) => (int)(from + share * (to - (long)from));
}
