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
}
