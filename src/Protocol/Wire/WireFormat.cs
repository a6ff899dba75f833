namespace ProtoBuf;

/// <summary>A tag is the field number shifted left by three, with the wire type in the low bits.</summary>
public static class WireFormat
{
    public enum WireType : uint { Varint, Fixed64, LengthDelimited, StartGroup, EndGroup, Fixed32 }

    public static WireType GetTagWireType(uint tag) => (WireType)(tag & 7);

    public static int GetTagFieldNumber(uint tag) => (int)(tag >> 3);
}
