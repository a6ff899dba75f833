namespace Skeln.Map;

public static class Extensions
{
    /// <summary>Copies a part of an array.</summary>
    /// <param name="end">The exclusive end index. If negative, copies up to the end of the array.</param>
    public static T[] Slice<T>(this T[] source, int start, int end) => source[start..(end < 0 ? source.Length : end)];
}
