namespace Skeln.Map;

public static class Extensions
{
    /// <summary>Copies a part of an array.</summary>
    /// <param name="end">The first that is left out; below 0 all are taken.</param>
    public static T[] Slice<T>(this T[] source, int start, int end) => source[start..(end < 0 ? source.Length : end)];
}
