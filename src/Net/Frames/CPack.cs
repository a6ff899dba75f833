using System.Buffers;
using Crypto;
using Helper;

namespace Net.Common;

/// <summary>
/// The library's own frame format: length, flag byte, checksum, body. The low five bits of the flag byte are the frame's index, the others
/// tell how the body was processed. This class reads compressed frames and checksums but never writes them. The game itself uses another
/// format.
/// </summary>
public sealed class CPack : IPack
{
    const int IndexMask = 0x1F;
    const int FlagAndChecksumSize = 5;

    public void Encode(ReadOnlySpan<byte> arr, AesEncryptor encryptor, int sidx, byte cccflag, IBufferWriter<byte> into)
    {
        int length = FlagAndChecksumSize + arr.Length;
        var frame = into.GetSpan(NetHelper.PackHeadSize + length);
        var content = frame.Slice(NetHelper.PackHeadSize, length);

        // On average, three frames in ten are encrypted. Only those advance the key stream.
        bool encrypted = Random.Shared.Next(10) < 3;
        NetHelper.ToBytes(length, frame);
        content[0] = (byte)(sidx & IndexMask | (encrypted ? NetHelper.CCC_Crypto : 0));
        NetHelper.ToBytes(0, content[1..]);
        if (encrypted)
            encryptor.Transform(arr, content[FlagAndChecksumSize..]);
        else
            arr.CopyTo(content[FlagAndChecksumSize..]);
        into.Advance(NetHelper.PackHeadSize + length);
    }

    public byte[] Decode(byte[] buffer, int offset, int size, AesDecryptor decryptor, int ridx)
    {
        if (size < FlagAndChecksumSize) throw NoBody();

        byte flag = buffer[offset];
        if ((flag & IndexMask) != ridx)
            throw new InvalidDataException($"Recv error idx {flag & IndexMask}   lidx{ridx}");

        byte[] body = buffer[(offset + FlagAndChecksumSize)..(offset + size)];
        int received = NetHelper.ToInt32(buffer, offset + 1);
        int computed = (flag & NetHelper.CCC_Crc) == 0 ? 0 : Crc.Crc32(body);
        if (received != computed)
            throw new InvalidDataException($"Recv error crc32 {received}   ncrc32{computed}");

        if ((flag & NetHelper.CCC_Crypto) != 0) decryptor.Transform(body, body);
        if ((flag & NetHelper.CCC_Compress) != 0) body = ZLib.UnZip(body);
        return body.Length > 0 ? body : throw NoBody();
    }

    static InvalidDataException NoBody() => new("Recv Decode data null");
}
