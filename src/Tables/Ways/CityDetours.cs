namespace Skeln.Map.Nav;

/// <summary>Bends a path around the cities that it would cross. Lengths are in units.</summary>
public static class CityDetours
{
    /// <summary>Number of segments in an arc.</summary>
    const int ArcSteps = 5;

    /// <param name="path">Cities that contain its start or end aren't avoided. A leg also ignores those around its own ends.</param>
    /// <param name="radius">Radius of all cities.</param>
    public static List<Vector2> Around(IReadOnlyList<Vector2> path, IEnumerable<Vector2> cities, float radius)
    {
        var (first, last) = (path[0], path[^1]);
        var left = cities.Where(city => !IsIn(city, first) && !IsIn(city, last)).ToList();
        List<Vector2> bent = [first];
        foreach (var end in path.Skip(1))
        {
            while (FirstBetween(bent[^1], end) is var (city, entry))
            {
                left.Remove(city);
                Bend(bent, city, entry, TangencyNear(entry, end, city));
            }

            bent.Add(end);
        }

        return bent;

        bool IsIn(Vector2 city, Vector2 place) => Vector2.Distance(city, place) <= radius;

        (Vector2 City, Vector2 Entry)? FirstBetween(Vector2 start, Vector2 end)
        {
            float length = Vector2.Distance(start, end);
            if (length == 0) return null;

            (Vector2, Vector2)? found = null;
            float nearest = length;
            var direction = (end - start) / length;
            foreach (var city in left)
            {
                if (IsIn(city, start) || IsIn(city, end)) continue;

                float along = Vector2.Dot(city - start, direction);
                float aside = (city - start).LengthSquared() - along * along;
                if (aside >= radius * radius) continue;

                float entry = along - MathF.Sqrt(radius * radius - aside);
                if (entry < 0 || entry >= nearest) continue;

                nearest = entry;
                found = (city, start + entry * direction);
            }

            return found;
        }

        // Returns the tangent point of a line from the end to the city, on the side of the entry.
        Vector2 TangencyNear(Vector2 entry, Vector2 end, Vector2 city)
        {
            var away = end - city;
            float turn = MathF.Acos(radius / away.Length());
            float angle = MathF.Atan2(away.Y, away.X);
            Vector2 one = city + At(angle + turn), other = city + At(angle - turn);
            return Vector2.DistanceSquared(one, entry) < Vector2.DistanceSquared(other, entry) ? one : other;
        }

        void Bend(List<Vector2> points, Vector2 city, Vector2 entry, Vector2 exit)
        {
            float from = MathF.Atan2(entry.Y - city.Y, entry.X - city.X);
            float to = MathF.Atan2(exit.Y - city.Y, exit.X - city.X);
            float turn = MathF.IEEERemainder(to - from, MathF.Tau);
            for (int step = 0; step <= ArcSteps; step++) points.Add(city + At(from + turn * step / ArcSteps));
        }

        Vector2 At(float angle) => radius * new Vector2(MathF.Cos(angle), MathF.Sin(angle));
    }
}
