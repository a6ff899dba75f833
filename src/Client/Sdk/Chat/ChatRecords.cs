namespace Plorn.Chat;

/// <summary>The type of a message: to a single player, to a room, or the refusal of either.</summary>
public enum MsgType { Invalid, PeerToPeer, PeerToGroup, Error }

public enum MsgBodyType { Invalid = -1, Text, Audio, Picture, Video }

/// <summary>A message. Its addresses contain neither resource nor nickname, so a message received in a room comes from the room.</summary>
public sealed record ChatMessage
{
    public string id { get; init; } = "";
    public string from { get; init; } = "";
    public string to { get; init; } = "";

    /// <summary>Id assigned by the service; empty if the message has just been sent.</summary>
    public string dbid { get; init; } = "";

    /// <summary>Id of the first message in the thread, if this is a reply.</summary>
    public string? tid { get; init; }

    public Payload? payload { get; init; }

    /// <summary>Payload of the message that this is a reply to.</summary>
    public Payload? referPayload { get; init; }

    public MsgType messageType { get; init; }

    /// <summary>UTC time in ticks.</summary>
    public long timeStamp { get; init; }

    /// <summary>Id in the archive; null if the message didn't come from there.</summary>
    public string? historyId { get; init; }

    /// <summary>Whether the service itself sent the message.</summary>
    public bool isSystem => ChatAddress.IsSystem(from);
}

public sealed record MucRoomMemberInfo(string jid, string nickname, string affiliation, string role);

/// <summary>A conversation in the session list.</summary>
public sealed record SessionInfo
{
    public ChatMessage latestMessage { get; init; } = new();
    public bool hasLatestMessage { get; init; }

    /// <summary>Free text for use by the game.</summary>
    public string? meta { get; init; }

    /// <summary>Whether this can replace the known conversation, if any. One without messages never replaces another.</summary>
    internal bool IsNewerThan(SessionInfo? existing) =>
        existing == null || hasLatestMessage && latestMessage.timeStamp >= existing.latestMessage.timeStamp;
}

/// <summary>An announcement that is pinned in a room.</summary>
public sealed record StickyAnnounceMsg(string From, string To, Payload AnnounceInfo);
