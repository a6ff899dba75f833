using System.Buffers.Binary;
using System.Security.Cryptography;

namespace Crypto;

/// <summary>
/// A 128-bit block cipher in counter mode. The key stream continues across calls, so both ends must process the same bytes in order.
/// </summary>
public class CounterModeCryptoTransform : ICryptoTransform
{
    const int BlockSize = 16;

    readonly ICryptoTransform counterEncryptor;

    // Generated many blocks at a time, since a call to the cipher costs far more than encrypting a block.
    readonly byte[] keyStream = new byte[256 * BlockSize];
    int used;
    UInt128 counter;

    public CounterModeCryptoTransform(SymmetricAlgorithm symmetricAlgorithm, byte[] key, byte[] counter)
    {
        ArgumentNullException.ThrowIfNull(symmetricAlgorithm);
        ArgumentNullException.ThrowIfNull(key);
        ArgumentNullException.ThrowIfNull(counter);
        if (counter.Length != BlockSize)
            throw new ArgumentException($"Counter size must be same as block size (actual: {counter.Length}, expected: {BlockSize})");

        symmetricAlgorithm.Mode = CipherMode.ECB;
        symmetricAlgorithm.Padding = PaddingMode.None;
        counterEncryptor = symmetricAlgorithm.CreateEncryptor(key, new byte[BlockSize]);
        this.counter = BinaryPrimitives.ReadUInt128BigEndian(counter);
        used = keyStream.Length;
    }

    public int InputBlockSize => BlockSize;
    public int OutputBlockSize => BlockSize;
    public bool CanTransformMultipleBlocks => true;
    public bool CanReuseTransform => false;

    /// <summary>Input and output may be the same bytes.</summary>
    public void Transform(ReadOnlySpan<byte> input, Span<byte> output)
    {
        while (!input.IsEmpty)
        {
            if (used == keyStream.Length) Refill();

            int count = Math.Min(input.Length, keyStream.Length - used);
            Xor(input[..count], keyStream.AsSpan(used), output);
            used += count;
            input = input[count..];
            output = output[count..];
        }
    }

    public int TransformBlock(byte[] inputBuffer, int inputOffset, int inputCount, byte[] outputBuffer, int outputOffset)
    {
        Transform(inputBuffer.AsSpan(inputOffset, inputCount), outputBuffer.AsSpan(outputOffset));
        return inputCount;
    }

    /// <summary>Despite its name, it ends nothing: the key stream continues afterwards.</summary>
    public byte[] TransformFinalBlock(byte[] inputBuffer, int inputOffset, int inputCount)
    {
        byte[] output = GC.AllocateUninitializedArray<byte>(inputCount);
        TransformBlock(inputBuffer, inputOffset, inputCount, output, 0);
        return output;
    }

    public void Dispose() => counterEncryptor.Dispose();

    void Refill()
    {
        for (int at = 0; at < keyStream.Length; at += BlockSize)
            BinaryPrimitives.WriteUInt128BigEndian(keyStream.AsSpan(at), counter++);
        counterEncryptor.TransformBlock(keyStream, 0, keyStream.Length, keyStream, 0);
        used = 0;
    }

    static void Xor(ReadOnlySpan<byte> input, ReadOnlySpan<byte> mask, Span<byte> output)
    {
        int at = 0;
        for (; at <= input.Length - Vector<byte>.Count; at += Vector<byte>.Count)
            (new Vector<byte>(input[at..]) ^ new Vector<byte>(mask[at..])).CopyTo(output[at..]);
        for (; at < input.Length; at++) output[at] = (byte)(input[at] ^ mask[at]);
    }
}

/// <summary>AES in counter mode, for sending.</summary>
public sealed class AesEncryptor(byte[] key, byte[] iv) : CounterModeCryptoTransform(Aes.Create(), key, iv)
{
    public byte[] Encrypt(byte[] data) => TransformFinalBlock(data, 0, data.Length);
}

/// <summary>AES in counter mode, for receiving.</summary>
public sealed class AesDecryptor(byte[] key, byte[] iv) : CounterModeCryptoTransform(Aes.Create(), key, iv)
{
    /// <summary>A negative length means the whole array.</summary>
    public byte[] Decrypt(byte[] data, int offset = 0, int len = -1) => TransformFinalBlock(data, offset, len < 0 ? data.Length : len);
}
