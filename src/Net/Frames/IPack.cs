using System.Buffers;
using Crypto;

namespace Net.Common;

/// <summary>
/// Converts between frame bodies and frames. <c>sidx</c> and <c>ridx</c> are the frame's index, which counts from 0 to 30 and starts again.
/// </summary>
public interface IPack
{
    /// <summary>Appends the frame, its length prefix included.</summary>
    void Encode(ReadOnlySpan<byte> arr, AesEncryptor encryptor, int sidx, byte cccflag, IBufferWriter<byte> into);

    /// <summary>Returns the body of a frame whose length prefix is already removed. May throw if the frame is invalid.</summary>
    byte[] Decode(byte[] buffer, int offset, int size, AesDecryptor decryptor, int ridx);
}

public static class PackExtensions
{
    /// <summary>Returns the frame as a new array.</summary>
    public static byte[] Encode(this IPack pack, byte[] arr, AesEncryptor encryptor, int sidx, byte cccflag)
    {
        var frame = new ArrayBufferWriter<byte>();
        pack.Encode(arr, encryptor, sidx, cccflag, frame);
        return frame.WrittenSpan.ToArray();
    }
}
