namespace Logic;

/// <summary>
/// Holds the news of the chat back until their speakers are known, so that no window shows a line without a name: these events end in
/// "WithAdditionalDataReady".
/// </summary>
public sealed class SocialContentDisplayProxy : SessionIns<SocialContentDisplayProxy>
{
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
        ContactList.I.Init();
    }

    /// <inheritdoc cref="ContactList.Sorted"/>
    public List<ContactListItemData> GetContactList(UnifyPlayerInfo? privateChatTarget = null) => ContactList.I.Sorted(privateChatTarget);

    /// <summary>Lists the private rooms only.</summary>
    public List<ContactListItemData> GetCustomContactList(UnifyPlayerInfo? privateChatTarget = null) =>
        GetContactList(privateChatTarget).FindAll(item => LChatRoomMgr.I.IsPrivateChatCustomRoom(item.channel));

    /// <summary>What is known of the player without asking; null if that is nothing.</summary>
    public static UnifyPlayerInfo? GetUnifyPlayerInfo(long playerID) =>
        LUnifyPlayerInfoCache.I.GetUnifyPlayerInfoFromCache(playerID, out _);

    static void OnNewMessage(string channel, WrapedMessage message)
    {
        if (message.SenderID < 0)
        {
            D.Warning("A line in {0} names no speaker: playerID ==-1", channel);
            return;
        }

        // Somebody who speaks from another server can't be looked up, and says himself who he is.
        bool isKnown = !message.isSelfSend && message.metaInTable!.ContainsKey("chatServerPlayer");
        WhenKnown(isKnown ? [] : [message.SenderID], () =>
            EventMgr.FireEvent(TEventType.ChatReceiveNewMsgWithAdditionalDataReady, channel, message), anew: IsRead);
    }

    static void OnPreview(WrapedMessage message) =>
        WhenKnown([message.SenderID], () => EventMgr.FireEvent(TEventType.ChatCreatePreviewMessageWithAdditionalDataReady, message));

    static void OnHistory(int count, string channel)
    {
        // Older lines stand before all others, and those that were missed behind them.
        var lines = channel == LChatRoomMgr.I.SelfCrossServerChatRoomID ? [] : LChatMessageMgr.I.GetChannelRecord(channel);
        var page = lines.Take(count).Concat(lines.TakeLast(count));
        WhenKnown(page.Select(message => message.SenderID), () =>
            EventMgr.FireEvent(TEventType.ChatReceiveHistoryMsgWithAdditionalDataReady, count, channel), anew: IsRead);
    }

    /// <summary>Does something once all these players are known.</summary>
    /// <param name="anew">Asks also for those who are known.</param>
    internal static void WhenKnown(IEnumerable<long> playerIds, Action then, bool anew = false)
    {
        List<long> people = [.. playerIds.Where(id => id >= 0).Distinct()];
        if (people is [])
            then();
        else
            LUnifyPlayerInfoCache.I.GetUnifyPlayerInfosAsync(people, _ => then(), forceUpdate: anew);
    }
}
