namespace LocalServer;

/// <summary>Weighted random selection.</summary>
static class WeightedDraw
{
    /// <summary>Returns an index, chosen with a probability proportional to its weight.</summary>
    /// <param name="lot">A random number from 0 up to, but not including, the sum of all weights.</param>
    public static int Choose(IReadOnlyList<int> weights, double lot)
    {
        int index = 0;
        while (lot >= weights[index])
        {
            lot -= weights[index];
            index++;
        }

        return index;
    }

    /// <summary>Returns all items once, in a weighted random order: heavier items tend to come first.</summary>
    /// <param name="roll">Returns a random number from 0 up to, but not including, 1 for each item.</param>
    public static IEnumerable<T> Draw<T>(IEnumerable<T> all, Func<T, int> weight, Func<T, double> roll) =>
        all.OrderByDescending(each => Math.Pow(roll(each), 1.0 / weight(each)));
}
