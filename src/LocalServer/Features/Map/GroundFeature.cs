namespace LocalServer;

/// <summary>Determines where objects can be placed on land. Lengths are in units.</summary>
sealed class GroundFeature(TableSet tables)
{
    readonly FreeGround land = FreeGround.Read(tables.Source);

    /// <summary>Whether a place is within the field, and a circle around it touches no blocked ground, such as water or woods.</summary>
    public bool IsFree(Coord place, double radius)
    {
        var (x, z) = (place.X / 1000f, place.Z / 1000f);
        return FreeGround.IsInField(x, z) && land.IsFree(x, z, (float)radius);
    }

    /// <summary>Searches around the wanted place in growing rings. Only places in whole units are tried.</summary>
    /// <returns>Null if there is no suitable place within 800 units.</returns>
    public Coord? FindFreeNear(Coord target, double radius, Predicate<Coord> suits)
    {
        const int step = 4, maxDistance = 800;
        for (int distance = 0; distance <= maxDistance; distance += step)
        {
            int places = Math.Max(1, (int)(Math.Tau * distance / step));
            for (int place = 0; place < places; place++)
            {
                double turn = Math.Tau * place / places;
                var found = target.Moved(distance * Math.Cos(turn), distance * Math.Sin(turn)).Whole;
                if (IsFree(found, radius) && suits(found)) return found;
            }
        }

        return null;
    }
}
