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
