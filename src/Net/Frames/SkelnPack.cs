using System.Buffers;
using Crypto;
using Helper;
using Net.Common;

namespace Skeln;

/// <summary>The game's frames: a length and the encrypted body. No flag, no checksum, no compression.</summary>
public sealed class SkelnPack : IPack
{
    public void Encode(ReadOnlySpan<byte> arr, AesEncryptor encryptor, int sidx, byte cccflag, IBufferWriter<byte> into)
    {
        int size = NetHelper.PackHeadSize + arr.Length;
        var frame = into.GetSpan(size);
        NetHelper.ToBytes(arr.Length, frame);
        encryptor.Transform(arr, frame[NetHelper.PackHeadSize..]);
        into.Advance(size);
    }

    public byte[] Decode(byte[] buffer, int offset, int size, AesDecryptor decryptor, int ridx) => decryptor.Decrypt(buffer, offset, size);
}
