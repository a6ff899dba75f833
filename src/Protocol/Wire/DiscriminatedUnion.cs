namespace ProtoBuf;

/// <summary>Holds a oneof whose members are all objects. A member stays selected even if it is set to null.</summary>
public readonly struct DiscriminatedUnionObject(int member, object? value)
{
    // Stores the complement, so that a zero-initialised slot has no member.
    readonly int discriminator = ~member;

    public object? Object { get; } = value;

    public bool Is(int member) => discriminator == ~member;

    /// <summary>Empties the slot if it holds that member.</summary>
    public static void Reset(ref DiscriminatedUnionObject slot, int member)
    {
        if (slot.Is(member)) slot = default;
    }
}

/// <summary>Holds a oneof with numeric members, which share eight bytes. Setting a member to null clears the slot.</summary>
public readonly struct DiscriminatedUnion64Object
{
    readonly int discriminator;

    public DiscriminatedUnion64Object(int member) => discriminator = ~member;

    public DiscriminatedUnion64Object(int member, long value) : this(member) => Int64 = value;

    public DiscriminatedUnion64Object(int member, int value) : this(member, (long)(uint)value) { }

    public DiscriminatedUnion64Object(int member, float value) : this(member, BitConverter.SingleToInt32Bits(value)) { }

    public DiscriminatedUnion64Object(int member, object? value)
    {
        discriminator = value == null ? 0 : ~member;
        Object = value;
    }

    public object? Object { get; }
    public long Int64 { get; }
    public ulong UInt64 => (ulong)Int64;
    public int Int32 => (int)Int64;
    public uint UInt32 => (uint)Int64;
    public bool Boolean => (byte)Int64 != 0;
    public float Single => BitConverter.Int32BitsToSingle(Int32);
    public double Double => BitConverter.Int64BitsToDouble(Int64);
    public DateTime DateTime => DateTime.FromBinary(Int64);
    public TimeSpan TimeSpan => new(Int64);

    public bool Is(int member) => discriminator == ~member;

    /// <summary>Empties the slot if it holds that member.</summary>
    public static void Reset(ref DiscriminatedUnion64Object slot, int member)
    {
        if (slot.Is(member)) slot = default;
    }
}
