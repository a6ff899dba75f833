using System.Buffers;
using Crypto;

namespace Net.Common;

/// <summary>
/// Turns bodies into frames and back. <c>sidx</c> and <c>ridx</c> count a connection's frames, from 0 to 30 and round again.
/// </summary>
public interface IPack
{
    /// <summary>Appends the frame, its length prefix included.</summary>
    void Encode(ReadOnlySpan<byte> arr, AesEncryptor encryptor, int sidx, byte cccflag, IBufferWriter<byte> into);

    /// <summary>The body of a frame whose length prefix is already removed. A frame that it can't read throws.</summary>
    byte[] Decode(byte[] buffer, int offset, int size, AesDecryptor decryptor, int ridx);
}

public static class PackExtensions
{
    /// <summary>The frame as an array of its own.</summary>
    public static byte[] Encode(this IPack pack, byte[] arr, AesEncryptor encryptor, int sidx, byte cccflag)
    {
        var frame = new ArrayBufferWriter<byte>();
        pack.Encode(arr, encryptor, sidx, cccflag, frame);
        return frame.WrittenSpan.ToArray();
    }
}
