namespace Plorn.Chat;

/// <summary>Whether a message was said between two people or in a room.</summary>
public enum MsgType { Invalid, PeerToPeer, PeerToGroup, Error }

public enum MsgBodyType { Invalid = -1, Text, Audio, Picture, Video }

/// <summary>One message. Addresses stand without resource and nick, so what was said in a room comes from the room.</summary>
public sealed record ChatMessage
{
    public string id { get; init; } = "";
    public string from { get; init; } = "";
    public string to { get; init; } = "";

    /// <summary>The service's number for it; empty for one that was just sent.</summary>
    public string dbid { get; init; } = "";

    /// <summary>The number of the message that this one answers.</summary>
    public string? tid { get; init; }

    public Payload? payload { get; init; }

    /// <summary>The message that this one answers.</summary>
    public Payload? referPayload { get; init; }

    public MsgType messageType { get; init; }

    /// <summary>In ticks, UTC.</summary>
    public long timeStamp { get; init; }

    /// <summary>The archive's own id; null for a message that came in another way.</summary>
    public string? historyId { get; init; }

    /// <summary>Said by the service itself.</summary>
    public bool isSystem => ChatAddress.IsSystem(from);
}

public sealed record MucRoomMemberInfo(string jid, string nickname, string affiliation, string role);

/// <summary>A conversation as the session list keeps it.</summary>
public sealed record SessionInfo
{
    public ChatMessage latestMessage { get; init; } = new();
    public bool hasLatestMessage { get; init; }

    /// <summary>Free text of the game.</summary>
    public string? meta { get; init; }

    /// <summary>Whether it may take the place of what is known. One in which nothing was said never does.</summary>
    internal bool IsNewerThan(SessionInfo? known) =>
        known == null || hasLatestMessage && latestMessage.timeStamp >= known.latestMessage.timeStamp;
}

/// <summary>What a room's owners want everybody to see.</summary>
public sealed record StickyAnnounceMsg(string From, string To, Payload AnnounceInfo);
