namespace Game.Utils;

/// <summary>Lenient parsers, which return 0 or false for missing or malformed input.</summary>
public static class ConvertUtils
{
    public static byte GetByteFromString(string? str) => Parse<byte>(str);
    public static sbyte GetSbyteFromString(string? str) => Parse<sbyte>(str);
    public static short GetShortFromString(string? str) => Parse<short>(str);
    public static ushort GetUInt16FromString(string? str) => Parse<ushort>(str);
    public static int GetIntFromString(string? str) => Parse<int>(str);
    public static uint GetUIntFromString(string? str) => Parse<uint>(str);
    public static uint GetUInt32FromString(string? str) => Parse<uint>(str);
    public static long GetLongFromString(string? str) => Parse<long>(str);
    public static ulong GetUInt64FromString(string? str) => Parse<ulong>(str);
    public static float GetFloatFromString(string? str) => Parse<float>(str);
    public static double GetDoubleFromString(string? str) => Parse<double>(str);
    public static bool GetBoolFromString(string? str) => Parse<bool>(str);
    public static char GetCharFromString(string? str) => Parse<char>(str);
    public static int GetIntFromChar(char digit) => char.IsAsciiDigit(digit) ? digit - '0' : 0;

    /// <summary>Parses a comma-separated list. Skips items that aren't numbers.</summary>
    public static List<int> GetIntsFromString(string? str)
    {
        List<int> numbers = [];
        foreach (var piece in str.AsSpan().Split(','))
        {
            if (int.TryParse(str.AsSpan(piece), out int number))
                numbers.Add(number);
        }

        return numbers;
    }

    static T Parse<T>(string? text)
        where T : struct, IParsable<T> => T.TryParse(text, null, out var value) ? value : default;
}
