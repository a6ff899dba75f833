using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Text;
using static ProtoBuf.InvalidProtocolBufferException;
using static ProtoBuf.WireFormat;

namespace ProtoBuf;

/// <summary>
/// Reads the protobuf wire format from bytes in memory. Every length is checked against the available bytes before anything is allocated
/// for it. Input that can't be parsed throws an <see cref="InvalidProtocolBufferException"/>, but invalid characters in strings are
/// replaced.
/// </summary>
public sealed partial class CodedInputStream : IDisposable
{
    public const int RecursionLimit = 64;
    public const int SizeLimit = 64 << 20;

    readonly Stream? ownedInput;
    byte[] buffer;
    int position;

    /// <summary>The end of the nested data being read, or of the whole input.</summary>
    int limit;
    int pushedLimits;
    int recursionDepth;
    uint lastTag;

    public CodedInputStream(byte[] buffer)
    {
        ArgumentNullException.ThrowIfNull(buffer);
        this.buffer = buffer;
        limit = buffer.Length;
    }

    /// <summary>Reads the rest of the stream into memory. More than <see cref="SizeLimit"/> bytes are an error.</summary>
    public CodedInputStream(Stream input, bool leaveOpen = false) : this(input, [], bufferPos: 0, bufferSize: 0, leaveOpen) { }

    /// <summary>Reads the buffer from <paramref name="bufferPos"/> to <paramref name="bufferSize"/> first, then the stream.</summary>
    public CodedInputStream(Stream input, byte[] buffer, int bufferPos, int bufferSize, bool leaveOpen)
    {
        ArgumentNullException.ThrowIfNull(input);
        var bytes = BufferInput(input, buffer.AsSpan(bufferPos..bufferSize));
        this.buffer = bytes.Array!;
        position = bytes.Offset;
        limit = position + bytes.Count;
        ownedInput = leaveOpen ? null : input;
    }

    public bool IsAtEnd => position == limit;

    /// <summary>Always false if no limit has been pushed, even at the end of the input.</summary>
    public bool ReachedLimit => pushedLimits > 0 && IsAtEnd;

    /// <summary>Starts reading other bytes, regardless of the current state.</summary>
    public void Reset(byte[] bytes, int offset, int count)
    {
        // AsSpan throws if the range exceeds the array.
        limit = offset + bytes.AsSpan(offset, count).Length;
        buffer = bytes;
        position = offset;
        pushedLimits = 0;
        recursionDepth = 0;
        lastTag = 0;
    }

    public void Dispose() => ownedInput?.Dispose();

    /// <summary>0 at the end of the input or of the nested data.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public uint ReadTag()
    {
        if (IsAtEnd)
        {
            lastTag = 0;
            return 0;
        }

        uint tag = ReadRawVarint32();
        lastTag = tag;
        return tag != 0 ? tag : throw InvalidTag();
    }

    public int ReadLength() => (int)ReadRawVarint32();
    public int ReadInt32() => (int)ReadRawVarint32();
    public int ReadEnum() => (int)ReadRawVarint32();
    public uint ReadUInt32() => ReadRawVarint32();
    public long ReadInt64() => (long)ReadRawVarint64();
    public ulong ReadUInt64() => ReadRawVarint64();
    public bool ReadBool() => ReadRawVarint32() != 0;
    public uint ReadFixed32() => ReadRawLittleEndian32();
    public ulong ReadFixed64() => ReadRawLittleEndian64();
    public float ReadFloat() => BitConverter.UInt32BitsToSingle(ReadRawLittleEndian32());
    public double ReadDouble() => BitConverter.UInt64BitsToDouble(ReadRawLittleEndian64());
    public string ReadString() => Encoding.UTF8.GetString(Take(ReadLength()));

    public int ReadSInt32()
    {
        uint zigzag = ReadRawVarint32();
        return (int)(zigzag >> 1) ^ -(int)(zigzag & 1);
    }

    public long ReadSInt64()
    {
        ulong zigzag = ReadRawVarint64();
        return (long)(zigzag >> 1) ^ -(long)(zigzag & 1);
    }

    /// <summary>Skips the value of the tag read last. The unassigned wire types 6 and 7 have no value.</summary>
    public void SkipLastField()
    {
        if (lastTag == 0)
            throw new InvalidOperationException("SkipLastField cannot be called at the end of a stream");

        switch (GetTagWireType(lastTag))
        {
            case WireType.Varint: ReadRawVarint64(); break;
            case WireType.Fixed64: SkipRawBytes(8); break;
            case WireType.LengthDelimited: SkipRawBytes(ReadLength()); break;
            case WireType.StartGroup: SkipGroup(GetTagFieldNumber(lastTag)); break;
            case WireType.EndGroup: throw LoneEndGroup();
            case WireType.Fixed32: SkipRawBytes(4); break;
        }
    }

    /// <summary>Makes the input end after the given number of bytes. Pass the result to <see cref="PopLimit"/>.</summary>
    public int PushLimit(int length)
    {
        Require(length);
        int outer = limit;
        limit = position + length;
        pushedLimits++;
        return outer;
    }

    public void PopLimit(int outer)
    {
        limit = outer;
        pushedLimits--;
    }

    public byte ReadRawByte() => Take(1)[0];
    public byte[] ReadRawBytes(int count) => Take(count).ToArray();
    public void SkipRawBytes(int count) => Take(count);
    public uint ReadRawLittleEndian32() => BinaryPrimitives.ReadUInt32LittleEndian(Take(sizeof(uint)));
    public ulong ReadRawLittleEndian64() => BinaryPrimitives.ReadUInt64LittleEndian(Take(sizeof(ulong)));

    /// <summary>Returns the low 32 bits if the varint is longer, as for negative numbers.</summary>
    public uint ReadRawVarint32() => (uint)ReadRawVarint64();

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public ulong ReadRawVarint64()
    {
        int at = position;
        if (at >= limit || buffer[at] >= 0x80) return ReadLongVarint();

        position = at + 1;
        return buffer[at];
    }

    ulong ReadLongVarint()
    {
        byte[] bytes = buffer;
        int at = position;
        ulong value = 0;
        for (int shift = 0; shift < 64; shift += 7)
        {
            if (at >= limit) throw Truncated();

            byte next = bytes[at++];
            value |= (ulong)(next & 0x7F) << shift;
            if (next >= 0x80) continue;

            position = at;
            return value;
        }

        throw MalformedVarint();
    }

    ReadOnlySpan<byte> Take(int count)
    {
        Require(count);
        position += count;
        return new ReadOnlySpan<byte>(buffer, position - count, count);
    }

    void Require(int count)
    {
        if ((uint)count > (uint)(limit - position)) throw count < 0 ? NegativeSize() : Truncated();
    }

    void SkipGroup(int field)
    {
        if (++recursionDepth >= RecursionLimit) throw TooDeep();

        while (GetTagWireType(ReadTag()) != WireType.EndGroup)
        {
            if (lastTag == 0) throw Truncated();
            SkipLastField();
        }

        if (GetTagFieldNumber(lastTag) != field) throw MismatchedEndGroup(field, GetTagFieldNumber(lastTag));
        recursionDepth--;
    }

    static ArraySegment<byte> BufferInput(Stream input, ReadOnlySpan<byte> first)
    {
        if (first.IsEmpty && input is MemoryStream memory && memory.TryGetBuffer(out var segment))
        {
            var rest = segment[(int)Math.Min(memory.Position, segment.Count)..];
            memory.Position = memory.Length;
            return rest.Count <= SizeLimit ? rest : throw TooLarge();
        }

        var collected = new MemoryStream();
        collected.Write(first);
        Span<byte> chunk = stackalloc byte[4096];
        for (int count; (count = input.Read(chunk)) > 0;)
        {
            if (collected.Length + count > SizeLimit) throw TooLarge();
            collected.Write(chunk[..count]);
        }

        return new ArraySegment<byte>(collected.GetBuffer(), 0, (int)collected.Length);
    }
}
