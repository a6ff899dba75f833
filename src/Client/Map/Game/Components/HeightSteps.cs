namespace Skeln;

/// <summary>For lists that say what holds at some heights of the camera, from low to high. In between it changes evenly.</summary>
static class HeightSteps
{
    /// <summary>The steps around a height, and its place between them, from 0 to 1. Beyond the ends both are the last one.</summary>
    public static (T From, T To, float Share) Around<T>(List<T> steps, Func<T, float> heightOf, float height)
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
