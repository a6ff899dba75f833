namespace Skeln.Map;

public static class Extensions
{
    /// <summary>Copies a part of an array.</summary>
    /// <param name="end">The first index that is left out. If negative, copies everything up to the end.</param>
    public static T[] Slice<T>(this T[] source, int start, int end) => source[start..(end < 0 ? source.Length : end)];
}
