using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Text;

namespace ProtoBuf;

/// <summary>
/// Writes the protobuf wire format to a buffer that grows as needed. Nested lengths always take up five bytes and are filled in afterwards,
/// so that encoding requires only one pass.
/// </summary>
public sealed partial class CodedOutputStream : IDisposable
{
    public const int DefaultBufferSize = 4096;

    const int NestedLengthSize = 5;
    const int MaxVarintSize = 10;

    readonly Stream? output;
    readonly bool leaveOpen;
    byte[] buffer;
    int position;

    /// <summary>
    /// Creates a writer without an output. Read the result from <see cref="Written"/>, then call <see cref="Reset"/> to reuse it.
    /// </summary>
    public CodedOutputStream() => buffer = new byte[256];

    public CodedOutputStream(Stream output, int bufferSize = DefaultBufferSize, bool leaveOpen = false)
        : this(output, new byte[bufferSize], leaveOpen) { }

    public CodedOutputStream(Stream output, byte[] buffer, bool leaveOpen)
    {
        ArgumentNullException.ThrowIfNull(output);
        this.output = output;
        this.buffer = buffer;
        this.leaveOpen = leaveOpen;
    }

    /// <summary>What was written since the last flush or reset.</summary>
    public ReadOnlySpan<byte> Written => buffer.AsSpan(0, position);

    public void Reset() => position = 0;

    /// <summary>
    /// Moves the written bytes to the output. Must not be called within nested data, whose length is still to be filled in.
    /// </summary>
    public void Flush()
    {
        if (output == null) throw new OutOfSpaceException();

        output.Write(Written);
        Reset();
    }

    public void Dispose()
    {
        if (output == null) return;

        Flush();
        if (!leaveOpen) output.Dispose();
    }

    public void WriteTag(uint tag) => WriteRawVarint32(tag);
    public void WriteLength(int length) => WriteRawVarint32((uint)length);
    public void WriteUInt32(uint value) => WriteRawVarint32(value);
    public void WriteUInt64(ulong value) => WriteRawVarint64(value);
    public void WriteInt32(int value) => WriteRawVarint64((ulong)value);
    public void WriteInt64(long value) => WriteRawVarint64((ulong)value);
    public void WriteSInt32(int value) => WriteRawVarint32((uint)(value << 1 ^ value >> 31));
    public void WriteSInt64(long value) => WriteRawVarint64((ulong)(value << 1 ^ value >> 63));
    public void WriteEnum(int value) => WriteInt32(value);
    public void WriteBool(bool value) => WriteRawByte(value ? (byte)1 : (byte)0);
    public void WriteFloat(float value) => WriteRawLittleEndian32(BitConverter.SingleToUInt32Bits(value));
    public void WriteDouble(double value) => WriteRawLittleEndian64(BitConverter.DoubleToUInt64Bits(value));

    public void WriteString(string value)
    {
        int count = Encoding.UTF8.GetByteCount(value);
        WriteLength(count);
        Encoding.UTF8.GetBytes(value, Take(count));
    }

    /// <summary>Writes the tag and reserves space for a length. Pass the result to <see cref="EndNested"/> after the content.</summary>
    public int BeginNested(uint tag)
    {
        WriteTag(tag);
        Take(NestedLengthSize);
        return position;
    }

    public void EndNested(int start)
    {
        uint length = (uint)(position - start);
        var room = buffer.AsSpan(start - NestedLengthSize, NestedLengthSize);
        room[0] = (byte)(length | 0x80);
        room[1] = (byte)(length >> 7 | 0x80);
        room[2] = (byte)(length >> 14 | 0x80);
        room[3] = (byte)(length >> 21 | 0x80);
        room[4] = (byte)(length >> 28);
    }

    public void WriteRawByte(byte value) => Take(1)[0] = value;
    public void WriteRawBytes(ReadOnlySpan<byte> bytes) => bytes.CopyTo(Take(bytes.Length));
    public void WriteRawBytes(byte[] bytes, int offset, int length) => WriteRawBytes(bytes.AsSpan(offset, length));
    public void WriteRawLittleEndian32(uint value) => BinaryPrimitives.WriteUInt32LittleEndian(Take(sizeof(uint)), value);
    public void WriteRawLittleEndian64(ulong value) => BinaryPrimitives.WriteUInt64LittleEndian(Take(sizeof(ulong)), value);
    public void WriteRawVarint32(uint value) => WriteRawVarint64(value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void WriteRawVarint64(ulong value)
    {
        if (buffer.Length - position < MaxVarintSize) Grow(MaxVarintSize);

        byte[] bytes = buffer;
        int at = position;
        for (; value >= 0x80; value >>= 7) bytes[at++] = (byte)(value | 0x80);
        bytes[at] = (byte)value;
        position = at + 1;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Span<byte> Take(int count)
    {
        if (buffer.Length - position < count) Grow(count);

        position += count;
        return buffer.AsSpan(position - count, count);
    }

    void Grow(int needed) => Array.Resize(ref buffer, checked(position + Math.Max(position, needed)));

    public sealed class OutOfSpaceException() : IOException("CodedOutputStream was writing to a flat byte array and ran out of space.");
}
