namespace UI;

/// <summary>Somebody to turn to in the chat.</summary>
/// <param name="Stranger">Somebody of another server, about whom only his own lines tell.</param>
public sealed record ChatPerson(long Id, PlayerData? Stranger = null)
{
    /// <summary>Who speaks there, the latest first.</summary>
    public static IEnumerable<ChatPerson> SpeakersIn(string? room) => string.IsNullOrEmpty(room)
        ? []
        : LChatMessageMgr.I.GetChannelRecord(room).AsEnumerable().Reverse()
            .Where(line => !line.isSelfSend && line.SenderID > 0)
            .Select(line => new ChatPerson(line.SenderID, StrangerIn(line)));

    /// <summary>What was said there last is still to come.</summary>
    public static bool IsLoading(string? room)
    {
        if (string.IsNullOrEmpty(room)) return true;

        bool isEmpty = LChatMessageMgr.I.GetChannelRecord(room) is [];
        return isEmpty && !LChatMessageMgr.I.HasPulledAllHistoryForChannel(room);
    }

    /// <summary>Speakers of the world may still come, whom <see cref="ToFollow"/> and <see cref="ToWriteTo"/> name as well.</summary>
    public static bool IsWorldLoading => IsLoading(LChatRoomMgr.I.SelfWorldChatRoomID);

    /// <summary>Everybody who posts or speaks in the world, but for those whose posts the player follows already.</summary>
    public static IEnumerable<ChatPerson> ToFollow
    {
        get
        {
            var followed = LFeedPostMgr.I.GetAllPostsSendByGS(PostListTypeFollow).Select(post => post.creatorID);
            return Writers.ExceptBy(followed, person => person.Id);
        }
    }

    /// <summary>Friends, allies and speakers in the world, but for those with whom the player talks already.</summary>
    public static IEnumerable<ChatPerson> ToWriteTo
    {
        get
        {
            var talksOfTwo = LChatRoomMgr.I.GetCustomRoom().Where(room => room.members.Count == 2);
            var partners = talksOfTwo.Select(room => room.GetTarget()?.playerId ?? 0);
            return Acquaintances.ExceptBy(partners, person => person.Id);
        }
    }

    static IEnumerable<ChatPerson> Writers =>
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
