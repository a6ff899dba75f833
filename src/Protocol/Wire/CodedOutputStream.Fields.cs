/*
 * Pairs each tag with a value, on top of the writers in this class that take only the value.
 * Scalar methods test for the default first and then go through Tagged, so an omitted field leaves
 * no stray tag. Messages and packed lists go through BeginNested and EndNested, between which the
 * content is written and the buffer must not be flushed or reset. List elements are not tested for
 * defaults, because dropping one would shift those after it.
 */
using System.Runtime.InteropServices;

namespace ProtoBuf;

// Writes whole fields for the generated classes: tag and value, or nothing if the value is the default.
public sealed partial class CodedOutputStream
{
    /// <summary>
    /// Negative values are sign-extended to 64 bits by the raw writer, so -1 takes ten bytes after
    /// the tag.
    /// </summary>
    public void WriteInt32(uint tag, int value)
    {
        if (value != 0) Tagged(tag).WriteInt32(value);
    }

    public void WriteInt64(uint tag, long value)
    {
        if (value != 0) Tagged(tag).WriteInt64(value);
    }

    public void WriteUInt32(uint tag, uint value)
    {
        if (value != 0) Tagged(tag).WriteUInt32(value);
    }

    public void WriteUInt64(uint tag, ulong value)
    {
        if (value != 0) Tagged(tag).WriteUInt64(value);
    }

    /// <summary>
    /// Zigzag encoding keeps small negative numbers short: -1 is written as 1, and 1 as 2.
    /// </summary>
    public void WriteSInt32(uint tag, int value)
    {
        if (value != 0) Tagged(tag).WriteSInt32(value);
    }

    public void WriteSInt64(uint tag, long value)
    {
        if (value != 0) Tagged(tag).WriteSInt64(value);
    }

    public void WriteFloat(uint tag, float value)
    {
        // The comparison is numeric, so NaN counts as different from zero and is written.
        if (value != 0) Tagged(tag).WriteFloat(value);
    }

    public void WriteDouble(uint tag, double value)
    {
        if (value != 0) Tagged(tag).WriteDouble(value);
    }

    public void WriteEnum(uint tag, int value) => WriteInt32(tag, value);

    public void WriteBool(uint tag, bool value)
    {
        if (value) Tagged(tag).WriteBool(true);
    }

    public void WriteString(uint tag, string? value)
    {
        if (!string.IsNullOrEmpty(value)) Tagged(tag).WriteString(value);
    }

    public void WriteMessage(uint tag, IMessage? message)
    {
        // A message whose fields are all defaults is still written, with length zero, which keeps
        // it distinct from null.
        if (message != null) WriteNested(tag, message);
    }

    /// <summary>Null elements are written as empty messages, so that the others keep their indexes.</summary>
    public void WriteEach<T>(uint tag, List<T> messages) where T : class, IMessage
    {
        // The span reads the list's own storage, so encoding an element must not add to or remove
        // from this list.
        foreach (var message in CollectionsMarshal.AsSpan(messages)) WriteNested(tag, message);
    }

    public void WriteEach(uint tag, List<string> texts)
    {
        // Calls the raw writer directly, as the overload with a tag would drop empty texts. Null
        // becomes a text of length zero.
        foreach (string text in texts) Tagged(tag).WriteString(text ?? "");
    }

    public void WritePackedInt32(uint tag, List<int> values) =>
        WritePacked(tag, values, static (writer, value) => writer.WriteInt32(value));

    public void WritePackedInt64(uint tag, List<long> values) =>
        WritePacked(tag, values, static (writer, value) => writer.WriteInt64(value));

    public void WritePackedFloat(uint tag, List<float> values) =>
        WritePacked(tag, values, static (writer, value) => writer.WriteFloat(value));

    /// <summary>Packed lists are written even if they are empty.</summary>
    void WritePacked<T>(uint tag, List<T> values, Action<CodedOutputStream, T> writeOne)
    {
        // An index rather than a span is kept, since writing the values can replace the buffer.
        // Example: 1, 2 and 300 as int32 take 1 + 1 + 2 bytes, so EndNested stores length 4 as 84
        // 80 80 80 00.
        int start = BeginNested(tag);
        foreach (var value in values) writeOne(this, value);
        EndNested(start);
    }

    void WriteNested(uint tag, IMessage? message)
    {
        int start = BeginNested(tag);
        message?.Encode(this);
        EndNested(start);
    }

    CodedOutputStream Tagged(uint tag)
    {
        // The tag must be in the buffer before the value; returning the writer lets callers chain
        // the value's write behind it.
        WriteTag(tag);
        return this;
    }
}
