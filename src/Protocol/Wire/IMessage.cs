using cspb;

namespace ProtoBuf;

/// <summary>A class generated from the schemas. Its texts, lists and maps are never null; an absent nested message is.</summary>
public interface IMessage
{
    /// <summary>Writes the fields, with no length and no id in front.</summary>
    void Encode(CodedOutputStream writer);

    /// <summary>Resets all fields, then reads to the end of the input or of the enclosing length.</summary>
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
/// A message that says whether something was done or refused, whatever its field for that is called. A code converts to each of them, so a
/// refusal returns it alone.
/// </summary>
public interface IResultMessage : IMessage
{
    ErrCode Result { get; set; }
}
