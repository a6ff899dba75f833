namespace Logic;

/// <summary>A line of the list of private chats.</summary>
/// <param name="channel">The room's address, or the other player's.</param>
/// <param name="latestMessage">Who said what; null while nothing was said.</param>
/// <param name="timeStamp">In ticks, UTC.</param>
public sealed record ContactListItemData(string channel, string? title, string? latestMessage, long timeStamp);

/// <summary>
/// Keeps the list of private chats, and holds the news of the chat back until their speakers are known, so that no window shows a line
/// without a name: these events end in "WithAdditionalDataReady".
/// </summary>
public sealed class SocialContentDisplayProxy : SessionIns<SocialContentDisplayProxy>
{
    readonly Dictionary<string, ContactListItemData> contacts = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>The list needs both: the conversations of earlier days, and which rooms there are.</summary>
    bool hasSessions, hasRooms;

    bool IsReady => hasSessions && hasRooms;

    /// <summary>
    /// Whether the player reads the chat, where he sees names and alliances as they are now. The strip on the main screen may be a minute
    /// behind.
    /// </summary>
    static bool IsRead => ShownChat.I.Tab != null;

    public void Init()
    {
        EventMgr.RegisterEvent(
            TEventType.ChatReceiveNewMsg, (string channel, WrapedMessage message) => OnNewMessage(channel, message), this);
        EventMgr.RegisterEvent(TEventType.ChatCreatePreviewMessage, (WrapedMessage message) => OnPreview(message), this);
        EventMgr.RegisterEvent(TEventType.ChatReceiveHistoryMsg, (int count, string channel) => OnHistory(count, channel), this);
        EventMgr.RegisterEvent(TEventType.OnSessionListInited, () => Build(ref hasSessions), this);
        EventMgr.RegisterEvent(TEventType.OnChatRoomNtf, () => Build(ref hasRooms), this);
        EventMgr.RegisterEvent(TEventType.OnSessionUpdate, (string[] ids) => Refill(ids), this);
        EventMgr.RegisterEvent(TEventType.OnSessionListUpdate, OnSessionListUpdate, this);
    }

    /// <summary>The latest first. Somebody to whom the player wants to write stands on top, also when nothing was said yet.</summary>
    public List<ContactListItemData> GetContactList(UnifyPlayerInfo? privateChatTarget = null)
    {
        var list = contacts.Values.ToList();
        if (privateChatTarget is { chatAccount: { Length: > 0 } account } && !contacts.ContainsKey(account))
            list.Add(new(account, UIChatHelper.FormatPlayerNameInSocialByUnifyInfo(privateChatTarget), null, GameTime.UtcTicks));
        return [.. list.OrderByDescending(item => item.timeStamp)];
    }

    /// <summary>Lists the private rooms only.</summary>
    public List<ContactListItemData> GetCustomContactList(UnifyPlayerInfo? privateChatTarget = null) =>
        GetContactList(privateChatTarget).FindAll(item => LChatRoomMgr.I.IsPrivateChatCustomRoom(item.channel));

    /// <summary>What is known of the player without asking; null if that is nothing.</summary>
    public static UnifyPlayerInfo? GetUnifyPlayerInfo(long playerID) =>
        LUnifyPlayerInfoCache.I.GetUnifyPlayerInfoFromCache(playerID, out _);

    /// <summary>Called each time one of the two parts has come, also anew at a reconnect. The list is filled when both are there.</summary>
    void Build(ref bool part)
    {
        bool wasReady = IsReady;
        part = true;
        if (!IsReady) return;

        var all = LChat.I.GetSessionList().Keys;
        ForgetLost();
        if (wasReady)
            Refill(all);
        else
            Fill(all, () => EventMgr.FireEvent(TEventType.ContactListInited));
    }

    void OnSessionListUpdate()
    {
        bool hasLost = ForgetLost();
        string[] added = [.. LChat.I.GetSessionList().Keys.Where(id => !contacts.ContainsKey(id) && IsContact(id))];
        if (added is not [])
            Refill(added);
        else if (hasLost)
            EventMgr.FireEvent(TEventType.ContactListUpdate);
    }

    /// <summary>Drops the lines of rooms that are gone, since nobody names those after a lost connection.</summary>
    bool ForgetLost()
    {
        string[] gone = [.. contacts.Keys.Where(id => !IsContact(id))];
        foreach (string id in gone) contacts.Remove(id);
        return gone is not [];
    }

    /// <summary>Whether the id stands for a conversation with one player, or for a private room that still exists.</summary>
    static bool IsContact(string id)
    {
        if (!LChat.I.GetSessionList().ContainsKey(id)) return false;
        if (LChat.HasMucRoomFormat(id)) return LChatRoomMgr.I.IsPrivateChatCustomRoom(id);
        return LSocialHelper.GetPlayerIDFromChatAccount(id) >= 0;
    }

    void Refill(IEnumerable<string> ids) => Fill(ids, () => EventMgr.FireEvent(TEventType.ContactListUpdate));

    /// <summary>Writes these lines anew once everybody in them is known.</summary>
    void Fill(IEnumerable<string> ids, Action done)
    {
        string[] wanted = [.. ids.Where(IsContact)];
        WhenKnown(wanted.SelectMany(PeopleIn), () =>
        {
            foreach (string id in wanted.Where(IsContact))
                contacts[id] = Describe(id, LChat.I.GetSessionList()[id]);
            done();
        });
    }

    static long[] PeopleIn(string id) =>
    [
        LSocialHelper.GetPlayerIDFromChatAccount(id),
        LSocialHelper.GetPlayerIDFromMeta(LChat.I.GetSessionList()[id].latestMessage.payload?.meta),
    ];

    static ContactListItemData Describe(string id, SessionInfo session)
    {
        var room = LChatRoomMgr.I.GetRoomInfo(id);
        string? title = room?.title ?? NameOf(LSocialHelper.GetPlayerIDFromChatAccount(id));
        if (!session.hasLatestMessage)
            return new(id, title, null, room == null ? 0 : DateTimeOffset.FromUnixTimeSeconds(room.CreateTime).UtcTicks);

        var latest = session.latestMessage;
        string? speaker = NameOf(LSocialHelper.GetPlayerIDFromMeta(latest.payload?.meta));
        string? words = speaker == null
            ? null
            : UIChatHelper.FormatSocialContentIntoShortTextWithSender(SocialContentHelper.CreateSocialContent(latest.payload), speaker);
        return new(id, title, words, latest.timeStamp);
    }

    static string? NameOf(long playerId) =>
        GetUnifyPlayerInfo(playerId) is { } info ? UIChatHelper.FormatPlayerNameInSocialByUnifyInfo(info) : null;

    static void OnNewMessage(string channel, WrapedMessage message)
    {
        if (message.SenderID < 0)
        {
            D.Warning("A line in {0} names no speaker: playerID ==-1", channel);
            return;
        }

        // Who speaks from another server can't be looked up, and says himself who he is.
        bool isKnown = !message.isSelfSend && message.metaInTable!.ContainsKey("chatServerPlayer");
        WhenKnown(isKnown ? [] : [message.SenderID], () =>
            EventMgr.FireEvent(TEventType.ChatReceiveNewMsgWithAdditionalDataReady, channel, message), anew: IsRead);
    }

    static void OnPreview(WrapedMessage message) =>
        WhenKnown([message.SenderID], () => EventMgr.FireEvent(TEventType.ChatCreatePreviewMessageWithAdditionalDataReady, message));

    static void OnHistory(int count, string channel)
    {
        var page = channel == LChatRoomMgr.I.SelfCrossServerChatRoomID ? [] : LChatMessageMgr.I.GetChannelRecord(channel).Take(count);
        WhenKnown(page.Select(message => message.SenderID), () =>
            EventMgr.FireEvent(TEventType.ChatReceiveHistoryMsgWithAdditionalDataReady, count, channel), anew: IsRead);
    }

    /// <param name="anew">Asks also for those who are known.</param>
    static void WhenKnown(IEnumerable<long> playerIds, Action then, bool anew = false)
    {
        List<long> people = [.. playerIds.Where(id => id >= 0).Distinct()];
        if (people is [])
            then();
        else
            LUnifyPlayerInfoCache.I.GetUnifyPlayerInfosAsync(people, _ => then(), forceUpdate: anew);
    }
}
