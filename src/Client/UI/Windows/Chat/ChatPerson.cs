namespace UI;

/// <summary>A player to contact through the chat.</summary>
/// <param name="Stranger">Data of a player from another server, taken from their own messages.</param>
public sealed record ChatPerson(long Id, PlayerData? Stranger = null)
{
    /// <summary>The other players who have written in the room, most recent first. Contains an entry for each message.</summary>
    public static IEnumerable<ChatPerson> SpeakersIn(string? room) => string.IsNullOrEmpty(room)
        ? []
        : LChatMessageMgr.I.GetChannelRecord(room).AsEnumerable().Reverse()
            .Where(line => !line.isSelfSend && line.SenderID > 0)
            .Select(line => new ChatPerson(line.SenderID, StrangerIn(line)));

    /// <summary>Whether the room's history hasn't arrived yet.</summary>
    public static bool IsLoading(string? room)
    {
        if (string.IsNullOrEmpty(room)) return true;

        bool isEmpty = LChatMessageMgr.I.GetChannelRecord(room) is [];
        return isEmpty && !LChatMessageMgr.I.HasPulledAllHistoryForChannel(room);
    }

    /// <summary>
    /// Whether the world channel's history is still loading, which <see cref="FollowSuggestions"/> and <see cref="ChatSuggestions"/> depend
    /// on.
    /// </summary>
    public static bool IsWorldLoading => IsLoading(LChatRoomMgr.I.SelfWorldChatRoomID);

    /// <summary>
    /// Authors of posts and of messages in the world channel, except those with a loaded post on the page of followed players.
    /// </summary>
    public static IEnumerable<ChatPerson> FollowSuggestions
    {
        get
        {
            var followed = LFeedPostMgr.I.GetAllPostsSendByGS(PostListTypeFollow).Select(post => post.creatorID);
            return Authors.ExceptBy(followed, person => person.Id);
        }
    }

    /// <summary>
    /// Friends, alliance members and speakers in the world channel, except those whose conversation with the player is listed.
    /// </summary>
    public static IEnumerable<ChatPerson> ChatSuggestions
    {
        get
        {
            var talksOfTwo = LChatRoomMgr.I.GetCustomRoom().Where(room => room.members.Count == 2);
            var partners = talksOfTwo.Select(room => room.GetTarget()?.playerId ?? 0);
            return Acquaintances.ExceptBy(partners, person => person.Id);
        }
    }

    static IEnumerable<ChatPerson> Authors =>
    [
        .. LFeedPostMgr.I.GetAllPostsSendByGS(PostListTypeHot).OrderByDescending(post => post.createTime)
            .Where(post => post.creatorID != LPlayer.I.PlayerID).Select(post => new ChatPerson(post.creatorID)),
        .. SpeakersIn(LChatRoomMgr.I.SelfWorldChatRoomID),
    ];

    static PlayerData? StrangerIn(WrapedMessage line)
    {
        var speaker = LSocialHelper.GetPlayerDataFromMeta(line.metaInTable);
        return speaker != null && !LSocialHelper.IsOfOwnServer(speaker) ? speaker : null;
    }

    static IEnumerable<ChatPerson> Acquaintances =>
    [
        .. LFriend.I.MyFriends.Select(friend => new ChatPerson(friend.summary?.playerId ?? 0)),
        .. LPlayer.I.IsPlayerInUnion()
            ? LAllianceMgr.I.GetUnionMembers(includeSelf: false).Select(member => new ChatPerson(member.PlayerId))
            : [],
        .. SpeakersIn(LChatRoomMgr.I.SelfWorldChatRoomID),
    ];
}
