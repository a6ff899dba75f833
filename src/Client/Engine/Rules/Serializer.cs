/*
 * Gives RuleSerializer its base class and two byte-swapped stream header constants.
 */
namespace GameEngine;

public class Serializer : AllocatedObject
{
    public const ushort HEADER_STREAM_ID = 0x1000;
    public const ushort OTHER_ENDIAN_HEADER_STREAM_ID = 0x0010;
}
