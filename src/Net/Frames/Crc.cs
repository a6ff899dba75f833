namespace Crypto;

/// <summary>The CRC-32 of IEEE 802.3.</summary>
public static class Crc
{
    static readonly uint[] table = [.. Enumerable.Range(0, 256).Select(TableEntry)];

    /// <summary>A negative length means the whole array.</summary>
    public static int Crc32(byte[] bytes, int offset = 0, int len = -1)
    {
        uint crc = uint.MaxValue;
        foreach (byte next in bytes.AsSpan(offset, len < 0 ? bytes.Length : len))
            crc = table[(byte)crc ^ next] ^ crc >> 8;
        return (int)~crc;
    }

    static uint TableEntry(int index)
    {
        uint entry = (uint)index;
        for (int bit = 0; bit < 8; bit++) entry = (entry & 1) == 0 ? entry >> 1 : entry >> 1 ^ 0xEDB88320;
        return entry;
    }
}
