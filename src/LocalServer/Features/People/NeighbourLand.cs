namespace LocalServer;

/// <summary>
/// Where the neighbours live: a ring of districts, one for each alliance, with four villages each, and lords without an alliance between
/// them.
/// </summary>
static class NeighbourLand
{
    const int DistrictCount = 10;
    const int VillageCount = 4;
    const int LordsPerGap = 6;

    /// <summary>Centre of the map, in units, like all lengths here.</summary>
    const double Middle = 3600;

    /// <summary>The radius of the ring.</summary>
    const double RingRadius = 850;

    /// <summary>Distance of the villages from the centre of their district.</summary>
    const double VillageDistance = 140;

    const double CitySpacing = 32;
    const double LordSpacing = 60;

    /// <param name="member">Number of the member, from 0. Consecutive members are spread over the villages.</param>
    public static Coord PositionInVillage(int district, int member)
    {
        var village = PointAround(OnRing(district), VillageDistance, (member % VillageCount + .5) / VillageCount);
        int cityInVillage = member / VillageCount;

        // One city in the middle, the others around it.
        return cityInVillage == 0 ? ToCoord(village) : ToCoord(PointAround(village, CitySpacing, cityInVillage / 6.0));
    }

    /// <param name="lord">From 0 to 59.</param>
    public static Coord Between(int lord)
    {
        int gap = lord / LordsPerGap;
        double outward = (lord % LordsPerGap - (LordsPerGap - 1) / 2.0) * LordSpacing;
        return ToCoord(PointAround((Middle, Middle), RingRadius + outward, (gap + .5) / DistrictCount));
    }

    static (double X, double Z) OnRing(double district) => PointAround((Middle, Middle), RingRadius, district / DistrictCount);

    static (double X, double Z) PointAround((double X, double Z) around, double distance, double turn) =>
        (around.X + distance * Math.Cos(turn * Math.Tau), around.Z + distance * Math.Sin(turn * Math.Tau));

    static Coord ToCoord((double X, double Z) place) => new Coord().Moved(place.X, place.Z);
}
