namespace LocalServer;

/// <summary>
/// Where the neighbours live: a ring of districts, one for each alliance, with four villages each, and lords without an alliance between
/// them.
/// </summary>
static class NeighbourLand
{
    const int Districts = 10;
    const int Villages = 4;
    const int LordsPerGap = 6;

    /// <summary>Centre of the map, in units, like all lengths here.</summary>
    const double Middle = 3600;

    /// <summary>The radius of the ring.</summary>
    const double Ring = 850;

    /// <summary>Distance of the villages from the centre of their district.</summary>
    const double VillageDistance = 140;

    const double CitySpacing = 32;
    const double LordSpacing = 60;

    /// <param name="member">Number of the member, from 0. Consecutive members are spread over the villages.</param>
    public static Coord PositionInVillage(int district, int member)
    {
        var village = Turned(OnRing(district), VillageDistance, (member % Villages + .5) / Villages);
        int cityInVillage = member / Villages;

        // One city in the middle, the others around it.
        return cityInVillage == 0 ? ToCoord(village) : ToCoord(Turned(village, CitySpacing, cityInVillage / 6.0));
    }

    /// <param name="lord">From 0 to 59.</param>
    public static Coord Between(int lord)
    {
        int gap = lord / LordsPerGap;
        double outward = (lord % LordsPerGap - (LordsPerGap - 1) / 2.0) * LordSpacing;
        return ToCoord(Turned((Middle, Middle), Ring + outward, (gap + .5) / Districts));
    }

    static (double X, double Z) OnRing(double district) => Turned((Middle, Middle), Ring, district / Districts);

    static (double X, double Z) Turned((double X, double Z) around, double distance, double turn) =>
        (around.X + distance * Math.Cos(turn * Math.Tau), around.Z + distance * Math.Sin(turn * Math.Tau));

    static Coord ToCoord((double X, double Z) place) => new Coord().Moved(place.X, place.Z);
}
