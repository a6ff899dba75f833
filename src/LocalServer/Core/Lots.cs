namespace LocalServer;

/// <summary>Draws by weights.</summary>
static class Lots
{
    /// <summary>The index on which a lot falls, when each index has as many lots as its weight.</summary>
    /// <param name="lot">A number from 0 to below the sum of all weights.</param>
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

    /// <summary>Orders all as they would come out one after the other, the heavy ones rather first, and none twice.</summary>
    /// <param name="dice">Gives each its own number from 0 to below 1.</param>
    public static IEnumerable<T> Draw<T>(IEnumerable<T> all, Func<T, int> weight, Func<T, double> dice) =>
        all.OrderByDescending(each => Math.Pow(dice(each), 1.0 / weight(each)));
}
