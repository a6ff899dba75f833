/*
 * Supplies one factory for each kind of malformed input, so that the texts stay in one place. The
 * factories only create the exception; the caller has to throw it, as Messages.FromBody does for a
 * short body. Being an IOException, it is also caught by handlers for general input errors.
 */
namespace ProtoBuf;

/// <summary>Thrown for any invalid input during decoding. The message being decoded keeps the fields read so far.</summary>
public sealed class InvalidProtocolBufferException(string message) : IOException(message)
{
    internal static InvalidProtocolBufferException MoreData() =>
        new("Completed reading a message while more data was available in the stream.");

    /// <summary>
    /// Zero would mean field number 0, which protobuf does not allow.
    /// </summary>
    internal static InvalidProtocolBufferException InvalidTag() => new("Protocol message contained an invalid tag (zero).");

    internal static InvalidProtocolBufferException Truncated() => new(
        "While parsing a protocol message, the input ended unexpectedly in the middle of a field.  " +
        "This could mean either that the input has been truncated or that an embedded message misreported its own length.");

    /// <summary>
    /// Lengths are unsigned on the wire, but 0xFFFFFFFF becomes -1 when cast to int.
    /// </summary>
    internal static InvalidProtocolBufferException NegativeSize() =>
        new("CodedInputStream encountered an embedded string or message which claimed to have negative size.");

    internal static InvalidProtocolBufferException MalformedVarint() => new("CodedInputStream encountered a malformed varint.");

    internal static InvalidProtocolBufferException TooDeep() => new(
        "Protocol message had too many levels of nesting.  May be malicious.  " +
        "Use CodedInputStream.SetRecursionLimit() to increase the depth limit.");

    internal static InvalidProtocolBufferException TooLarge() =>
        new("Protocol message was too large.  May be malicious.  Use CodedInputStream.SetSizeLimit() to increase the size limit.");

    internal static InvalidProtocolBufferException LoneEndGroup() =>
        new("SkipLastField called on an end-group tag, indicating that the corresponding start-group was missing");

    /// <summary>
    /// Expects field numbers, not tags: tags 11 and 12 start and end a group of field 1, since 11
    /// &gt;&gt; 3 and 12 &gt;&gt; 3 are both 1.
    /// </summary>
    internal static InvalidProtocolBufferException MismatchedEndGroup(int start, int end) =>
        new($"Mismatched end-group tag. Started with field {start}; ended with field {end}");

    /// <summary>
    /// Stricter than standard protobuf, where the last entry for a key wins.
    /// </summary>
    internal static InvalidProtocolBufferException RepeatedKey() => new("Protocol message contained the same map key twice.");
}
