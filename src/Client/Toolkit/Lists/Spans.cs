namespace Skeln.UI;

/// <summary>Finds a position in a sequence of adjacent spans, such as the rows of a list.</summary>
static class Spans
{
    /// <summary>
    /// Returns which of the ascending spans 0 to <paramref name="last"/> contains a value, including both ends; -1 if none does.
    /// </summary>
    public static int Find<T>(T owner, int last, float value, Func<T, int, (float Start, float End)> spanOf)
    {
        for (int low = 0, high = last; low <= high;)
        {
            int middle = (low + high) / 2;
            var (start, end) = spanOf(owner, middle);
            if (value > end)
                low = middle + 1;
            else if (value < start)
                high = middle - 1;
            else
                return middle;
        }

        return -1;
    }
}
