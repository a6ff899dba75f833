/*
 * Checks the layers of the wire format without a socket: AES key stream, RSA keys, checksum,
 * compression and the frames that combine them. Results are compared with a known value, or made
 * by one part and read back by its counterpart. Encryptor and decryptor each carry a running key
 * stream, so frames must be decoded in the order in which they were encoded.
 */
using System.Security.Cryptography;

namespace Net.Tests;

public class CodecTests : SocketTest
{
    static readonly byte[] Key = RandomBytes(16);

    [Fact]
    public void Counter_mode_matches_the_published_test_vector()
    {
        var cipher = new AesEncryptor(Convert.FromHexString("2B7E151628AED2A6ABF7158809CF4F3C"),
            Convert.FromHexString("F0F1F2F3F4F5F6F7F8F9FAFBFCFDFEFF"));

        byte[] encrypted = cipher.Encrypt(Convert.FromHexString("6BC1BEE22E409F96E93D7E117393172AAE2D8A571E03AC9C9EB76FAC45AF8E51"));

        Assert.Equal("874D6191B620E3261BEF6864990DB6CE9806F66B7970FDFF8617187BB9FFFDFF", Convert.ToHexString(encrypted));
    }

    [Fact]
    public void The_key_stream_continues_across_calls_and_its_counter_wraps()
    {
        byte[] last = [.. Enumerable.Repeat<byte>(0xFF, 16)];
        // Starting the counter at its maximum makes the second block use counter zero, which is
        // why bytes 16 to 31 must equal the plain AES encryption of a zero block.
        var inPieces = new AesEncryptor(Key, last);
        using var aes = Aes.Create();
        aes.Key = Key;

        // Encrypting zeros yields the key stream itself. The pieces add up to 10,000 bytes and
        // mostly end inside a 16-byte block, so the unused rest of a block has to carry over to
        // the next call.
        byte[] stream = [.. new[] { 20, 12, 5000, 1, 4967 }.SelectMany(length => inPieces.Encrypt(new byte[length]))];

        Assert.Equal(new AesEncryptor(Key, last).Encrypt(new byte[10_000]), stream);
        Assert.Equal(aes.EncryptEcb(new byte[16], PaddingMode.None), stream[16..32]);
    }

    /// <summary>
    /// A generator limited to printable characters, for example, would yield fewer than 256
    /// distinct values.
    /// </summary>
    [Fact]
    public void Connection_keys_use_all_byte_values() =>
        Assert.Equal(256, Enumerable.Range(0, 1000).SelectMany(_ => AesKeyIV.GenKeyIV()).Distinct().Count());

    [Fact]
    public void Public_and_private_rsa_keys_are_distinguished_and_texts_are_decrypted()
    {
        // The unknown element must neither change how the key is classified nor stop it from
        // encrypting below.
        string decorated = PublicKey.Replace("</RSAKeyValue>", "<Note>x</Note></RSAKeyValue>");

        Assert.True(Rsa.CheckIsPub(decorated));
        Assert.False(Rsa.CheckIsPub(PrivateKey));
        Assert.False(Rsa.CheckIsKey(PublicKey));
        Assert.True(Rsa.CheckIsKey(PrivateKey));
        Assert.False(Rsa.CheckIsPub(PublicKey.Replace("RSAKeyValue", "Key")));
        Assert.True(Rsa.Encrypt(decorated, "城堡", out string secret));
        Assert.True(Rsa.Decrypt(PrivateKey, secret, out string text));
        Assert.Equal("城堡", text);
        Assert.False(Rsa.Decrypt(PublicKey, secret, out _));
    }

    [Fact]
    public void Three_frames_in_ten_are_encrypted_and_all_can_be_read_back()
    {
        var pack = new CPack();
        var encryptor = new AesEncryptor(Key, Key);
        var decryptor = new AesDecryptor(Key, Key);
        byte[] body = RandomBytes(40);

        // The spread encodes all frames before the first is decoded. The index runs from 0 to 30
        // and has to be the same on both sides.
        byte[][] frames = [.. Enumerable.Range(0, 1000).Select(i => pack.Encode(body, encryptor, i % 31, 0))];

        Assert.All(frames, (frame, i) => Assert.Equal(body, pack.Decode(frame, 4, NetHelper.ToInt32(frame, 0), decryptor, i % 31)));
        // The flags follow the four length bytes. About 300 encrypted frames are expected, so the
        // wide range tolerates chance.
        Assert.InRange(frames.Count(frame => (frame[4] & NetHelper.CCC_Crypto) != 0), 200, 400);
    }

    [Theory]
    [InlineData(3, 0, null)]
    [InlineData(4, 0, "Recv error idx 3   lidx4")]
    [InlineData(3, 1, "Recv error crc32")]
    public void A_frame_with_all_flags_is_checked_decrypted_and_unpacked(int expectedIndex, byte damage, string? complaint)
    {
        byte[] plain = new byte[500];
        byte[] body = new AesEncryptor(Key, Key).Encrypt(ZLib.Zip(plain));
        // The order matters: the body is zipped, then encrypted, and the checksum covers the
        // encrypted bytes. The first byte holds index 3 together with the flags.
        byte[] frame = [3 | NetHelper.CCC_All, .. NetHelper.ToBytes(Crc.Crc32(body)), .. body];
        frame[^1] ^= damage;
        byte[] Decode() => new CPack().Decode(frame, 0, frame.Length, new AesDecryptor(Key, Key), expectedIndex);

        if (complaint == null)
            Assert.Equal(plain, Decode());
        else
            Assert.StartsWith(complaint, Assert.Throws<InvalidDataException>(Decode).Message);
    }

    [Fact]
    public void The_checksum_is_the_standard_one() => Assert.Equal((0x352441C2, 0), (Crc.Crc32("-abc-"u8.ToArray(), 1, 3), Crc.Crc32([])));

    [Theory]
    [InlineData("00 00 00 65")] // one byte more than the block contains
    [InlineData("03 FF FF FF")]
    [InlineData("7F FF FF FF")]
    [InlineData("FF FF FF FF")]
    public void An_impossible_uncompressed_length_fails_without_allocating_memory(string head)
    {
        byte[] zip = ZLib.Zip(new byte[100]);
        Assert.Equal([0, 0, 0, 100], zip[..4]);
        // The block starts with its uncompressed length, highest byte first, so 00 00 00 65 claims
        // 101 bytes where there are 100.
        Convert.FromHexString(head.Replace(" ", "")).CopyTo(zip, 0);
        long before = GC.GetAllocatedBytesForCurrentThread();

        Assert.Equal("outputLength is not valid", Assert.Throws<InvalidDataException>(() => ZLib.UnZip(zip)).Message);
        Assert.True(GC.GetAllocatedBytesForCurrentThread() - before < 1 << 20);
    }
}
