using cspb;

namespace ProtoBuf;

/// <summary>
/// A class generated from the schemas. Absent strings, lists and maps are empty, but an absent nested message is null.
/// </summary>
public interface IMessage
{
    /// <summary>Writes the fields without a preceding length or id.</summary>
    void Encode(CodedOutputStream writer);

    /// <summary>Resets all fields, then reads until the end of the input or of the nested data.</summary>
    void Decode(CodedInputStream reader);
}

/// <summary>A message that the server answers with one of another class.</summary>
public interface IRequest : IMessage
{
    Type Answer { get; }
}

/// <inheritdoc/>
public interface IRequest<TAnswer> : IRequest where TAnswer : IMessage
{
    Type IRequest.Answer => typeof(TAnswer);
}

/// <summary>
/// A message that reports success or failure, whatever the name of the field for it. An error code converts to any of these classes, so to
/// report a failure, it can be returned directly.
/// </summary>
public interface IResultMessage : IMessage
{
    ErrCode Result { get; set; }
}
