namespace Logic;

/// <summary>A message as displayed by the game, with the sender's metadata.</summary>
public sealed class WrapedMessage
{
    /// <summary>Marks system messages of the alliance.</summary>
    const string UnionNotice = "2";

    public WrapedMessage(ChatMessage message)
    {
        rawMessage = message;
        metaInTable = LSocialHelper.ReadMeta(message.payload?.meta);
        uniqueID = metaInTable?.GetValueOrDefault("uniqueMessageID") as string ?? "";
        SenderID = LSocialHelper.GetPlayerIDFromMeta(metaInTable);
    }

    public ChatMessage rawMessage { get; }

    /// <summary>Whether the message was loaded separately because it is pinned. Messages after it may be missing.</summary>
    public bool pinnedMessage { get; init; }

    public IReadOnlyDictionary<string, object?>? metaInTable { get; }

    /// <summary>Identifies the message, even if it is received several times. Empty if the sender's client doesn't provide an id.</summary>
    public string uniqueID { get; }

    /// <summary>-1 if the sender is missing.</summary>
    public long SenderID { get; }

    /// <summary>Whether this is a system message of the alliance, for example about a new member.</summary>
    public bool IsUnionSystemMsg => metaInTable?.GetValueOrDefault("typ") is { } kind && $"{kind}" == UnionNotice;

    public bool isSelfSend => SenderID == LPlayer.I.PlayerID;
}
