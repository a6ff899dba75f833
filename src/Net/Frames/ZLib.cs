using System.Buffers.Binary;
using Helper;
using K4os.Compression.LZ4;

namespace Crypto;

/// <summary>
/// Despite its name, the format is a four-byte big-endian unpacked length, then one LZ4 block. A negative length means the whole array.
/// </summary>
public static class ZLib
{
    const int HeadSize = sizeof(int);

    /// <summary>No LZ4 block grows by more than this factor.</summary>
    const long MaxRatio = 255;

    public static byte[] Zip(byte[] data, int offset = 0, int len = -1)
    {
        var plain = data.AsSpan(offset, len < 0 ? data.Length : len);
        byte[] zip = new byte[HeadSize + LZ4Codec.MaximumOutputSize(plain.Length)];
        BinaryPrimitives.WriteInt32BigEndian(zip, plain.Length);
        return zip[..(HeadSize + LZ4Codec.Encode(plain, zip.AsSpan(HeadSize)))];
    }

    public static byte[] UnZip(byte[] zip, int offset = 0, int len = -1)
    {
        if (len < 0) len = zip.Length;
        if (offset < 0 || len < HeadSize || len > zip.Length - offset)
            throw new InvalidDataException("inputOffset and inputLength are invalid for given input");

        var block = zip.AsSpan(offset + HeadSize, len - HeadSize);
        int length = BinaryPrimitives.ReadInt32BigEndian(zip.AsSpan(offset));
        if (length < 0 || length > Math.Min(NetHelper.MaxFrameSize, block.Length * MaxRatio))
            throw WrongLength();

        byte[] plain = new byte[length];
        return length == 0 || LZ4Codec.Decode(block, plain) == length ? plain : throw WrongLength();
    }

    static InvalidDataException WrongLength() => new("outputLength is not valid");
}
