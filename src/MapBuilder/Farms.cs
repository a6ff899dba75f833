namespace MapBuilder;

/// <summary>Farms on the meadows, at most one per cell of their grid. Groves and single objects keep their distance from them.</summary>
/// <param name="isFarmland">Whether the ground is suitable for a farm.</param>
sealed class Farms(Predicate<Vector2> isFarmland)
{
    public static readonly ScatterGrid Grid = new(30, 24);

    /// <summary>Fraction of the suitable cells that have a farm.</summary>
    const float Share = .5f;

    /// <summary>The minimum distance of groves and single objects from a farm, in units.</summary>
    const float Reach = 6.5f;

    // Scale of the pictures.
    const float Plain = 1;
    const float Field = 1.4f;

    public bool AreNear(Vector2 place)
    {
        foreach (var (farm, chance) in Grid.Around(place))
            if (Vector2.Distance(farm, place) < Reach && HasFarm(farm, chance)) return true;

        return false;
    }

    /// <summary>Returns the parts of a farm: a field, a mill or house behind it, and sometimes sheep. Empty if there is no farm.</summary>
    public IEnumerable<Plant> PartsAt(Vector2 place, float chance)
    {
        if (!HasFarm(place, chance)) yield break;

        float kind = chance / Share;
        yield return new($"field{ScatterGrid.OneOfThree(kind, factor: 300) + 1}", place, Field);

        string building = kind < .4f ? "mill"
            : kind < .7f ? "house1"
            : "house2";
        yield return new(building, place + new Vector2(kind < .5f ? -3.6f : 3.2f, 1), Plain);

        if (kind is < .2f or > .7f)
            yield return new("sheep", place + new Vector2(kind < .5f ? 5 : -5, -3.4f), Plain);
    }

    bool HasFarm(Vector2 place, float chance) => chance < Share && isFarmland(place);
}
