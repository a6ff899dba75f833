namespace Logic;

/// <summary>A line as the game shows it, with what its sender's program says of the sender.</summary>
public sealed class WrapedMessage
{
    /// <summary>How the alliance's own notices are marked.</summary>
    const string UnionNotice = "2";

    public WrapedMessage(ChatMessage message)
    {
        rawMessage = message;
        metaInTable = LSocialHelper.ReadMeta(message.payload?.meta);
        uniqueID = metaInTable?.GetValueOrDefault("uniqueMessageID") as string ?? "";
        SenderID = LSocialHelper.GetPlayerIDFromMeta(metaInTable);
    }

    public ChatMessage rawMessage { get; }

    /// <summary>Whether it was fetched out of its place, so lines may be missing behind it.</summary>
    public bool pinnedMessage { get; init; }

    public IReadOnlyDictionary<string, object?>? metaInTable { get; }

    /// <summary>The same however often and by whichever way the line comes; empty for a program that gives none.</summary>
    public string uniqueID { get; }

    /// <summary>-1 when it isn't said.</summary>
    public long SenderID { get; }

    /// <summary>Whether it is the alliance's own notice, such as of somebody who has joined.</summary>
    public bool IsUnionSystemMsg => metaInTable?.GetValueOrDefault("typ") is { } kind && $"{kind}" == UnionNotice;

    public bool isSelfSend => SenderID == LPlayer.I.PlayerID;
}
