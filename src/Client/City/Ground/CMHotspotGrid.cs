namespace Logic;

/// <param name="IsPlaceable">False if there is no room. The rectangle is then at the hotspot, even though it doesn't fit.</param>
public readonly record struct CMPlaceholder(bool IsPlaceable, CMRect PlaceRect);

/// <summary>Suggests a place for a new building: free ground within the view, as close to a given cell as possible.</summary>
static class CMHotspotGrid
{
    const int HotspotWeight = 100000;

    /// <summary>The weight of a cell, as linear functions of its squared distance. Each applies up to its first value.</summary>
    static readonly (int MaxDistanceSquared, float Start, float Slope)[] weights =
    [
        (10, 3986, -37.9f),
        (25, 3941, -33.6f),
        (50, 3785, -27.6f),
        (200, 2830, -12.4f),
        (450, 819, -1.88f),
        (5000, 34.1f, -.0067f),
    ];

    public static CMPlaceholder GetRecommendedPlace(CMCtrl city, CMRect hotspot, CMRect building, CMRect view)
    {
        CMRect? best = null;
        long maxValue = long.MinValue;
        foreach (var (x, y) in new CMRect(0, 0, city.MapWidth, city.MapHeight).Cells)
        {
            var place = building with { X = x, Y = y };
            if (!view.IsContained(place) || !city.CouldPlaceRect(null, place)) continue;

            long value = place.Cells.Sum(cell => (long)WeightOf(hotspot, cell.X, cell.Y));
            if (value <= maxValue) continue;

            maxValue = value;
            best = place;
        }

        return new(best != null, best ?? building with { X = hotspot.X, Y = hotspot.Y });
    }

    public static int WeightValue(int squaredDistance)
    {
        if (squaredDistance < 1) return 0;

        foreach (var (upto, start, slope) in weights)
            if (squaredDistance <= upto) return (int)(start + slope * squaredDistance);
        return 0;
    }

    static int WeightOf(CMRect hotspot, int x, int y) =>
        (x, y) == (hotspot.X, hotspot.Y) ? HotspotWeight : WeightValue(CMRect.DistanceSquare(hotspot.X, hotspot.Y, x, y));
}
