using System.Buffers.Binary;

namespace ProtoBuf;

/// <summary>
/// Converts whole messages to bytes and back. A frame body is the message's id (four bytes, little-endian) followed by its encoding.
/// </summary>
public static class Messages
{
    public const int IdSize = sizeof(uint);

    /// <summary>Returns the encoding without an id.</summary>
    public static byte[] ToBytes(this IMessage message)
    {
        var writer = new CodedOutputStream();
        message.Encode(writer);
        return writer.Written.ToArray();
    }

    /// <summary>Decodes a message without an id.</summary>
    public static T Parse<T>(byte[] bytes) where T : IMessage, new()
    {
        var message = new T();
        message.Decode(new CodedInputStream(bytes));
        return message;
    }

    /// <summary>Returns a deep copy of all fields that are transmitted.</summary>
    public static T Copy<T>(this T message) where T : IMessage, new() => Parse<T>(message.ToBytes());

    /// <summary>A deep copy of a message whose class is known only at run time.</summary>
    public static IMessage Snapshot(this IMessage message)
    {
        var copy = PType.InstantiateMsg(PType.IdOf(message));
        copy.Decode(new CodedInputStream(message.ToBytes()));
        return copy;
    }

    /// <summary>Replaces the texts in the message, including nested ones, except plain texts in maps. Slow, so for rare use.</summary>
    public static T ReplaceTexts<T>(this T message, Func<string, string> reword) where T : IMessage
    {
        foreach (var member in message.GetType().GetProperties())
        {
            bool isField = member is { CanRead: true, CanWrite: true } && member.GetIndexParameters() is [];
            if (!isField) continue;

            switch (member.GetValue(message))
            {
                // Skip empty texts: a text in a oneof is empty if another member is set, and writing it would clear that member.
                case string { Length: > 0 } text:
                    member.SetValue(message, reword(text));
                    break;
                case IMessage inner:
                    inner.ReplaceTexts(reword);
                    break;
                case List<string> texts:
                    for (int i = 0; i < texts.Count; i++) texts[i] = reword(texts[i]);
                    break;
                case IDictionary table:
                    foreach (var inner in table.Values.OfType<IMessage>()) inner.ReplaceTexts(reword);
                    break;
                case IEnumerable list:
                    foreach (var inner in list.OfType<IMessage>()) inner.ReplaceTexts(reword);
                    break;
            }
        }

        return message;
    }

    /// <summary>
    /// Returns the frame body of a message. It is stored in the writer's buffer and valid until the writer is used again.
    /// </summary>
    public static ReadOnlySpan<byte> ToBody(this IMessage message, CodedOutputStream writer)
    {
        writer.Reset();
        writer.WriteRawLittleEndian32(PType.IdOf(message));
        message.Encode(writer);
        return writer.Written;
    }

    /// <summary>Decodes the message in a frame body. An unknown id is treated like any other invalid input.</summary>
    /// <param name="reader">A reader to reuse, so that only the message itself is allocated.</param>
    public static IMessage FromBody(byte[] body, CodedInputStream? reader = null)
    {
        if (body.Length < IdSize) throw InvalidProtocolBufferException.Truncated();

        uint id = BinaryPrimitives.ReadUInt32LittleEndian(body);
        if (!PType.MsgIDType.ContainsKey(id))
            throw new InvalidProtocolBufferException($"No message has the id {id}.");

        reader ??= new CodedInputStream(body);
        reader.Reset(body, IdSize, body.Length - IdSize);
        var message = PType.InstantiateMsg(id);
        message.Decode(reader);
        return message;
    }
}
