namespace Skeln;

/// <summary>Interpolates lists of values for certain camera heights, sorted from low to high.</summary>
static class HeightSteps
{
    /// <summary>Returns the steps around a height, and its position between them from 0 to 1. Both are the same beyond the ends.</summary>
    public static (T From, T To, float Share) FindInterval<T>(List<T> steps, Func<T, float> heightOf, float height)
    {
        int next = 0;
        while (next < steps.Count && heightOf(steps[next]) < height) next++;
        if (next == 0) return (steps[0], steps[0], 0);
        if (next == steps.Count) return (steps[^1], steps[^1], 0);

        T from = steps[next - 1], to = steps[next];
        float start = heightOf(from);
        return (from, to, (height - start) / (heightOf(to) - start));
    }
}
